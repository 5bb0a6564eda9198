/*
 * Tests text editing on two levels: the bare TextEdit, which filters input and maps positions, and
 * the TextInput widget, which is worked by touches, keys and the text of an input method. The
 * widget's fixture writes each of its events into one string, so a single comparison checks which
 * events came, in what order and with what text. The other tests mostly type and then look at the
 * text or at the caret's place.
 */
#include "engine/ui/TestScreen.h"

namespace Engine {
namespace {

TEST(TextEditTest, ContentTypesTakeWhatFits) {
  struct Case {
    ContentType type;
    // Counts characters, not bytes, and 0 sets no limit: with 3, "äöüß" keeps three letters that
    // take six bytes in UTF-8. What the type rejects doesn't use it up, as "12a345" still gives
    // four digits.
    int limit;
    const char* typed;
    const char* kept;
  };
  const Case cases[] = {
      {ContentType::Standard, 0, "a\nb\tß", "ab\tß"},
      {ContentType::Standard, 3, "äöüß", "äöü"},
      {ContentType::IntegerNumber, 0, "-1-2.5x", "-125"},
      {ContentType::DecimalNumber, 0, "-1.2.5", "-1.25"},
      {ContentType::DecimalNumber, 0, "1,5", "1.5"},
      {ContentType::DecimalNumber, 0, "1,234.5", "1234.5"},
      {ContentType::DecimalNumber, 0, "-1.5E3e-", "-1500"},
      {ContentType::DecimalNumber, 0, "2e-3", "0.002"},
      {ContentType::Alphanumeric, 0, "a-1 é", "a1é"},
      {ContentType::Name, 0, "ann o'neil 2", "Ann O'neil "},
      {ContentType::EmailAddress, 0, "a b@c@d.e", "ab@cd.e"},
      {ContentType::Pin, 4, "12a345", "1234"},
  };
  for (const Case& test : cases) {
    TextEdit edit;
    edit.contentType = test.type;
    edit.characterLimit = test.limit;
    edit.Insert(test.typed);
    // Numbers get their final form by the end of this call: "-1.5E3e-" becomes -1500 and "2e-3"
    // becomes 0.002. A lone comma ends as the decimal point, but before a point it is dropped, as
    // in "1,234.5".
    edit.Finish();
    EXPECT_EQ(edit.Text(), test.kept);
    // The caret is a byte offset, so at the end it equals the size of the text, also with letters
    // of several bytes.
    EXPECT_EQ(edit.Caret(), edit.Text().size());
  }
}

TEST(TextEditTest, HiddenTextsKeepTheirPlaces) {
  TextEdit edit;
  edit.contentType = ContentType::Password;
  edit.SetText("aßc");
  EXPECT_EQ(edit.Shown(), "•••");
  // Offset 3 lies behind "a" with one byte and "ß" with two, so two bullets stand before it, and
  // each takes three bytes in UTF-8.
  EXPECT_EQ(edit.ToShown(3), 6u);
  EXPECT_EQ(edit.FromShown(6), 3u);
}

class TextInputTest : public TestScreen {
 protected:
  TextInputTest() {
    input = &AddTextInput(*canvas, "Name");
    input->Frame().SetSizeDelta({200, 44});
    input->ValueChanged.Subscribe(*input, [this](const std::string& text) { log += "=" + text + " "; });
    input->Selected.Subscribe(*input, [this](const std::string&) { log += "selected "; });
    input->Submitted.Subscribe(*input, [this](const std::string&) { log += "submitted "; });
    input->EndEdit.Subscribe(*input, [this](const std::string& text) { log += "end:" + text + " "; });
    input->Deselected.Subscribe(*input, [this](const std::string&) { log += "deselected "; });
    Frame();
  }
  // Empties the log as it hands it over, so each check sees just what came since the last one.
  std::string Take() { return std::exchange(log, ""); }

  TextInput* input;
  std::string log;
};

TEST_F(TextInputTest, ReportsWhatHappensToIt) {
  input->SetText("code");
  // The same text again is no change and reports nothing, and neither does the quiet setter.
  input->SetText("code");
  input->SetTextQuietly("");
  EXPECT_EQ(Take(), "=code ");
  Tap(*input);
  Type("a");
  Type("ß");
  EXPECT_EQ(Take(), "selected =a =aß ");
  EXPECT_TRUE(app.Service<Input>().AreKeysTaken());
  Press("Return");
  EXPECT_EQ(Take(), "submitted end:aß deselected ");
  Tap(*input);
  Type("!");
  // A point outside the field, which covers x 100 to 300 and y 128 to 172. Editing ends there
  // without "submitted", unlike with Return.
  Tap(Vec2(5, 5));
  EXPECT_EQ(Take(), "selected =aß! end:aß! deselected ");
  Tap(*input);
  Type("?");
  // Escape takes back what was typed since the field was selected, here the question mark.
  Press("Escape");
  EXPECT_EQ(input->Text(), "aß!");
  Take();
  Tap(*input);
  // Switching the object off in the middle of editing still has to close it properly, with both
  // final events.
  input->Owner().SetActive(false);
  Frame();
  EXPECT_EQ(Take(), "selected end:aß! deselected ");
}

TEST_F(TextInputTest, KeysEditTheText) {
  input->SetText("one two");
  input->Focus();
  input->MoveToEnd();
  // With control, the key deletes the whole word before the caret but leaves the space.
  Press("BackSpace", false, true);
  EXPECT_EQ(input->Text(), "one ");
  Press("Home");
  Press("Delete");
  Press("Right", true);
  // "one " has lost its "o" to Delete, and the selected "n" is now cut, to be pasted at the end
  // below.
  Press("x", false, true);
  EXPECT_EQ(input->Text(), "e ");
  Press("End");
  Press("v", false, true);
  EXPECT_EQ(input->Text(), "e n");
  Press("a", false, true);
  Type("new");
  EXPECT_EQ(input->Text(), "new");
  input->readOnly = true;
  Type("x");
  Press("BackSpace");
  EXPECT_EQ(input->Text(), "new");
  input->readOnly = false;

  input->lineType = LineType::MultiLineNewLine;
  Press("Return");
  Type("line");
  // From the end of "line" the caret goes up to the end of "new", so the mark lands before the
  // line break.
  Press("Up");
  Type("!");
  EXPECT_EQ(input->Text(), "new!\nline");
}

TEST_F(TextInputTest, KeysDoWhatTheScriptAsksFor) {
  input->Focus();
  Type("שלום");
  // Hebrew runs from right to left, so the caret stands at the left end after typing. The arrow
  // keys go by what is seen: Right has to raise x, though it goes back in the text.
  const float end = input->Caret().x;
  Press("Right");
  EXPECT_GT(input->Caret().x, end);
  Press("Left");
  EXPECT_EQ(input->Caret().x, end);
  input->SetText("की🏴󠁧󠁢󠁥󠁮󠁧󠁿");
  // The flag is one sign made of several code points and goes as a whole, whereas the next press
  // takes just the vowel sign and leaves its consonant.
  Press("BackSpace");
  EXPECT_EQ(input->Text(), "की");
  Press("BackSpace");
  EXPECT_EQ(input->Text(), "क");
}

TEST_F(TextInputTest, HomeAndEndStayInAWrappedLine) {
  input->lineType = LineType::MultiLineNewLine;
  input->SetText("a text that is wider than the field");
  input->Focus();
  Press("Home");
  const Rect begin = input->Caret();
  Press("End");
  Press("Home");
  EXPECT_EQ(input->Caret(), begin);
  // With control, Home leaves the wrapped line and goes to the start of the whole text.
  Press("Home", false, true);
  const float top = input->Caret().y;
  Press("End");
  EXPECT_EQ(input->Caret().y, top);

  std::string letters;
  // Without spaces the line breaks between two letters, where its end and the start of the next
  // line are the same offset. End must show the caret on the upper of the two.
  for (int i = 0; i < 30; ++i) letters += "中";
  input->SetText(letters);
  Press("Home", false, true);
  const float first = input->Caret().y;
  Press("End");
  EXPECT_EQ(input->Caret().y, first);
  Type("a");
  // Since y grows upwards, a smaller one means that the typed letter is on the next line.
  EXPECT_LT(input->Caret().y, first) << "it went behind the line's last letter";
}

TEST_F(TextInputTest, SeveralLinesAreNotWrittenOverByWhoComesBackByKey) {
  input->lineType = LineType::MultiLineNewLine;
  input->SetText("long");
  input->Focus();
  input->SelectAll();
  auto& events = app.Service<EventSystem>();
  events.SetFocus(nullptr);
  // Passing true stands for a return by key. The earlier selection of everything must be gone by
  // then, or "er" would replace "long".
  events.SetFocus(&*input, true);
  Type("er");
  EXPECT_EQ(input->Text(), "longer");
}

TEST_F(TextInputTest, ANumberIsWrittenOverUntilItIsTouchedOnceMore) {
  input->SetContentType(ContentType::DecimalNumber);
  input->SetText("0");
  // The first touch selects the whole number, so typing replaces the 0.
  Tap(*input);
  Type("90");
  EXPECT_EQ(input->Text(), "90");
  app.Run(1);
  // 90 right of the centre is still in the field, which reaches 100 to each side, but behind the
  // digits, so the caret goes to the end.
  Tap(CenterOf(*input) + Vec2(90, 0));
  Type(".5");
  EXPECT_EQ(input->Text(), "90.5");
}

TEST_F(TextInputTest, KeysGoWhereTheFocusWasWhenTheyWerePressed) {
  TextInput& next = AddTextInput(*canvas, "Place");
  next.Frame().SetSizeDelta({200, 44});
  next.Frame().SetAnchoredPosition({0, -80});
  Tap(*input);
  auto& events = app.Service<Input>();
  events.PostKey({.text = "Ann"}, true);
  events.PostMouseButton(MouseButton::Left, true, CenterOf(next));
  events.PostKey({.text = "Bo"}, true);
  events.PostMouseButton(MouseButton::Left, false, CenterOf(next));
  events.PostKey({.text = "nn"}, true);
  // Everything above was queued before any frame. The keys have to wait for the click between
  // them, so "Bo" and "nn" reach the second field although it had no focus when they were posted.
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_EQ(input->Text(), "Ann");
  EXPECT_EQ(next.Text(), "Bonn");
}

TEST_F(TextInputTest, ComposedTextShowsAtTheCaretUntilItIsTyped) {
  input->SetText("ab");
  input->Focus();
  input->MoveToEnd();
  Press("Left");
  app.Service<Input>().PostComposition("ni");
  Frame();
  // The composed text is shown between "a" and "b", but isn't part of the value until it arrives
  // as typed text.
  EXPECT_EQ(input->textLabel->text, "anib");
  EXPECT_EQ(input->Text(), "ab");
  app.Service<Input>().PostComposition("");
  Type("你");
  EXPECT_EQ(input->Text(), "a你b");
  EXPECT_EQ(input->textLabel->text, "a你b");
  // The widget also tells the Input service where its caret is, and that place has to lie inside
  // the field.
  EXPECT_TRUE(input->Frame().ScreenArea().Contains(app.Service<Input>().Caret().Center()));
}

TEST_F(TextInputTest, ALongLineMovesSoThatTheCaretIsSeen) {
  input->Focus();
  Type("a text that is much longer than the field in which it is written");
  Rect field = input->Frame().ScreenArea();
  EXPECT_TRUE(field.Contains(input->Caret().Center()));
  // The label itself is shifted to the left by more than 100 to bring the end of the line into the
  // field.
  EXPECT_LT(input->textLabel->Frame().AnchoredPosition().x, -100);
  Press("Home");
  EXPECT_TRUE(field.Contains(input->Caret().Center()));
  // A touch sets the caret where it is, and a drag selects.
  Drag({field.x + 14, 150}, {60, 0});
  Up({field.x + 74, 150});
  Press("BackSpace");
  EXPECT_TRUE(input->Text().ends_with("it is written"));
  EXPECT_FALSE(input->Text().starts_with("a text"));
}

}  // namespace
}  // namespace Engine
