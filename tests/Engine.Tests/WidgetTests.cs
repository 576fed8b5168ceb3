/*
 * Checks the widgets of the UI by feeding them input as a player would cause it. TestGame.Place
 * creates a node, a test adds a widget to it, and Tap, Type and Do post events to InputQueue and
 * then advance the app, because posted input takes effect only when frames run. Tests that post to
 * the queue themselves do so to put several events into the same advance or to send keys. Most
 * widgets report through events that append to mHeard, so one joined string proves what happened
 * and in which order.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class WidgetTests : IDisposable
{
    readonly TestGame mGame = new();
    /// <summary>
    /// What the widgets reported, oldest first. Tests with several stages clear it in between, so
    /// that each comparison covers just one stage.
    /// </summary>
    readonly List<string> mHeard = [];

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_button_reacts_only_while_it_is_enabled_and_interactable()
    {
        var button = TestGame.Place("button", "center 200 100").Add<Button>();
        var group = button.Node.Add<FadeGroup>();
        var taps = 0;
        button.Tapped += () => taps++;
        button.Held += () => mHeard.Add("held");
        // Makes a change, taps once and compares the total of taps so far. Changes stay in force
        // for the following checks, and an unchanged total means that the tap was ignored.
        void Check(int expected, Action change)
        {
            change();
            Tap(button.Node);
            Assert.Equal(expected, taps);
        }
        Check(1, () => { });
        Check(1, () => button.Interactable = false);
        // The button itself is interactable again, but the group on its node now blocks it.
        Check(1, () =>
        {
            button.Interactable = true;
            group.Interactable = false;
        });
        // Now the group allows taps, and only the disabled component prevents them.
        Check(1, () =>
        {
            button.Enabled = false;
            group.Interactable = true;
        });
        button.Tap(); // works even while the button is disabled
        // The count rises by two since the last check: one for the direct call of Tap, one for the
        // tap of the finger.
        Check(3, () => button.Enabled = true);
        // With AtOnce the press already counts as the tap, and the release must not count a second
        // time.
        button.AtOnce = true;
        Do(InputKind.PointerDown, button.Node.WorldPosition);
        Assert.Equal(4, taps);
        Do(InputKind.PointerUp, button.Node.WorldPosition);
        Assert.Equal(4, taps);
        Assert.NotEmpty(mHeard);
    }

    [Fact]
    public void The_text_size_of_a_button_depends_on_its_style()
    {
        var button = TestGame.Place("button", "center 200 100").Add<Button>();
        button.Text = "GO";
        float TextSize(string style)
        {
            button.Style = style;
            // The label is looked up again for each style, so the test holds even if a new style
            // replaces it.
            return button.Node.Find("Text of the button")!.Get<Label>()!.Size;
        }
        float plain = TextSize("primary");
        Assert.True(TextSize("primary-ring") > plain);
        // Comes after the larger style on purpose: the size must also go back.
        Assert.Equal(plain, TextSize("off"));
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_and_cannot_be_tapped_off()
    {
        var group = new Node("group").Add<ToggleGroup>();
        Toggle[] toggles = [MakeToggle(0), MakeToggle(1), MakeToggle(2)];
        Tap(toggles[0].Node);
        Tap(toggles[0].Node);
        Tap(toggles[2].Node);
        // The second tap on the first toggle reports nothing. When another one is chosen, the old
        // toggle reports that it is off before the new one reports that it is on.
        Assert.Equal("0+ 0- 2+", string.Join(" ", mHeard));
        Assert.Equal(toggles[2], group.Chosen);
        group.AllowNone = true;
        Tap(toggles[2].Node);
        Assert.Null(group.Chosen);
        toggles[1].SetSilently(true);
        // Neither silent change may raise an event, so the last entry is still the one from the
        // tap on the third toggle.
        group.AllOff(silently: true);
        Assert.Equal("2-", mHeard[^1]);

        Toggle MakeToggle(int i)
        {
            // Toggles are 90 wide and 100 apart, so a tap hits exactly one.
            var toggle = TestGame.Place($"t{i}", $"center {i * 100} 0 90 50").Add<Toggle>();
            toggle.Group = group;
            toggle.Changed += on => mHeard.Add(on ? $"{i}+" : $"{i}-");
            return toggle;
        }
    }

    [Fact]
    public void A_slider_follows_the_finger_in_whole_steps()
    {
        var slider = TestGame.Place("slider", "center 440 40").Add<Slider>();
        slider.Value = 7;
        slider.Max = 10;
        slider.Whole = true;
        Assert.Equal(7, slider.Value); // although it was set before the limit of 10
        slider.Changed += value => mHeard.Add($"{value}");
        // The middle of the knob keeps a distance of 20 units from both ends.
        var left = slider.Node.WorldPosition - new Vector2(200, 0);
        // The knob can travel 400 units for values from 0 to 10. 90 of them are 2.25, which
        // becomes 2.
        Do(InputKind.PointerDown, left + new Vector2(90, 0));
        // Far beyond the right end, so the value is held at the maximum of 10.
        Do(InputKind.PointerMoved, left + new Vector2(900, 0));
        // The position of the release counts too, and takes the value to 0 without a move before
        // it.
        Do(InputKind.PointerUp, left);
        Assert.Equal("2 10 0", string.Join(" ", mHeard));
    }

    [Fact]
    public void Typing_selecting_and_pasting_text_never_splits_an_emoji()
    {
        // The limit counts UTF-16 characters, of which a simple emoji takes two.
        var edit = new TextEdit { Limit = 8 };
        edit.Insert("ab👍cd");
        // Two steps back pass d and c, which leaves the cursor right behind the emoji. Deleting
        // backwards then has to remove both of its characters.
        edit.Move(forwards: false, word: false, select: false);
        edit.Move(forwards: false, word: false, select: false);
        edit.Delete(forwards: false, word: false);
        Assert.Equal("abcd", edit.Text);
        // The line break becomes a space, and "1 23" fills the four free places. The emoji and the
        // 4 are dropped.
        edit.Insert("1\n23👍4"); // the limit leaves room for four characters
        Assert.Equal("ab1 23cd", edit.Text);
        edit.SelectWord(1);
        Assert.Equal("ab1", edit.Selected);
        // Replaces the selected "ab1". The lone surrogate is dropped and only the x is entered.
        edit.Insert("\ud83dx"); // half an emoji and an x
        Assert.Equal("x 23cd", edit.Text);
        edit.Set("a👍🏽👍🏽"); // each emoji counts as four characters, so the second doesn't fit
        Assert.Equal("a👍🏽", edit.Text);
    }

    [Fact]
    public void An_input_field_reports_typing_Enter_and_the_loss_of_focus()
    {
        var field = TestGame.Place("field", "center 400 70").Add<InputField>();
        field.Changed += text => mHeard.Add(text);
        field.Submitted += text => mHeard.Add("submit " + text);
        field.Ended += text => mHeard.Add("end " + text);
        Tap(field.Node);
        Assert.True(field.IsFocused);
        Type("hi");
        // While the field has the focus, a held W belongs to the text and must not move the
        // player.
        InputQueue.Post(new(InputKind.KeyDown, Text: "W"));
        App.Advance(0.01f);
        Assert.Equal(0, Keys.Axis("Vertical"));
        // Enter submits the text and also takes the focus away, which is why "submit hi" is
        // followed by "end hi".
        InputQueue.Post(new(InputKind.KeyDown, Text: "Return"));
        App.Advance(0.01f);
        Assert.Equal(1, Keys.Axis("Vertical")); // W is still held
        Tap(field.Node);
        Tap(TestGame.Place("elsewhere", "center 0 300 50 50"));
        Assert.Equal("hi, submit hi, end hi, end hi", string.Join(", ", mHeard));

        Node emojis = TestGame.Place("emojis", "center 0 -300 50 50").Add<Button>().Node;
        Tap(field.Node);
        // A tap inside the edit area leaves the focus in the field, so that a button there can
        // work on the text.
        field.EditArea = emojis;
        Tap(emojis);
        Assert.True(field.IsFocused);
        field.EditArea = null;
        Tap(emojis);
        Assert.False(field.IsFocused);

        mHeard.Clear();
        // Takes the focus back from within the event. The field then reports no end, and the
        // repeated Enter reaches a focused field again.
        field.Submitted += _ => field.Focus();
        Tap(field.Node);
        // Return has been down since it was pressed above. Without this release the next press
        // would itself count as a repeat.
        InputQueue.Post(new(InputKind.KeyUp, Text: "Return"));
        // A key that is held down repeats.
        for (var i = 0; i < 3; i++) InputQueue.Post(new(InputKind.KeyDown, Text: "Return"));
        App.Advance(0.01f);
        Assert.True(field.IsFocused);
        // Just the first of the three presses submits. The repeats must not, or holding the key
        // would send the same text over and over.
        Assert.Equal("submit hi", string.Join(", ", mHeard));

        mHeard.Clear();
        field.Cancelled += () => mHeard.Add("cancel");
        InputQueue.Post(new(InputKind.KeyDown, Text: "Escape"));
        App.Advance(0.01f);
        Assert.False(field.IsFocused);
        // Escape reports the cancellation alone, without submitting or an end.
        Assert.Equal("cancel", string.Join(", ", mHeard));
    }

    [Fact]
    public void Typing_replaces_an_accepted_name_but_continues_a_refused_one()
    {
        var field = TestGame.Place("field", "center 400 70").Add<InputField>();
        // With WritesOver the first typed text replaces what the field holds. A text marked as
        // wrong is kept instead, so that the player can correct it.
        field.WritesOver = true;
        field.Text = "Loaf";
        Tap(field.Node);
        Type("To-asty");
        Assert.Equal("To-asty", field.Text);
        field.Leave();
        field.IsWrong = true;
        field.Focus();
        Type("!");
        Assert.Equal("To-asty!", field.Text);
    }

    /// <summary>
    /// Some systems report AltGr as Left Ctrl together with Right Alt, so Ctrl blocks characters
    /// only if Right Alt isn't held. Left Alt alone blocks them too.
    /// </summary>
    [Theory]
    [InlineData("@", "Right Alt")]
    [InlineData("@", "Left Ctrl;Right Alt")]
    [InlineData("", "Left Ctrl")]
    [InlineData("", "Left Alt")]
    public void Characters_typed_with_AltGr_are_entered_and_shortcuts_are_not(string written, string held)
    {
        var field = TestGame.Place("field", "center 400 70").Add<InputField>();
        field.Focus();
        // These keys wait in the queue until Type advances the app, so they are handled before the
        // character and are still held when it arrives.
        foreach (var key in held.Split(';')) InputQueue.Post(new(InputKind.KeyDown, Text: key));
        Type("@");
        Assert.Equal(written, field.Text);
    }

    [Fact]
    public void A_list_keeps_scrolling_after_a_swipe_and_stops_at_its_edges()
    {
        var view = TestGame.Place("view", "center 400 400").Add<ScrollView>();
        view.Content = TestGame.Place("content", "wide-top 0 0 0 2000", view.Node);
        // Place.Y is 1 at the top of the content and 0 at its bottom.
        Assert.Equal(1, view.Place.Y);
        var middle = view.Node.WorldPosition;
        Do(InputKind.PointerDown, middle);
        // Moves in small steps with time between them, as a finger does, so that the list has a
        // speed when it is released.
        for (var i = 1; i <= 5; i++) Do(InputKind.PointerMoved, middle + new Vector2(0, i * 20));
        Do(InputKind.PointerUp, middle + new Vector2(0, 100));
        var released = view.Place.Y;
        App.Advance(0.3f);
        // The list went on in the direction of the swipe, towards the bottom, without any further
        // input.
        Assert.True(view.Place.Y < released && released < 1);
        // Places outside 0 to 1 are pulled to the nearest edge.
        view.Place = new(0, 7);
        Assert.Equal(1, view.Place.Y);
        InputQueue.Post(new(InputKind.Wheel, middle, Amount: new(0, -1)));
        App.Advance(2);
        // A notch of the wheel scrolls by 130 units. 1600 of the 2000 don't fit into the view.
        Assert.Equal(1 - 130f / 1600, view.Place.Y, 0.001f);
        // Content that is dragged beyond its edge returns to the top of the view, 200 units above the middle.
        Do(InputKind.PointerDown, middle);
        // Pulls the content down by 700 units. The first 130 undo the turn of the wheel, and the
        // rest drags it beyond its top edge.
        Do(InputKind.PointerMoved, middle - new Vector2(0, 700));
        Assert.True(view.Content.Position.Y < 200);
        Do(InputKind.PointerUp, middle - new Vector2(0, 700));
        App.Advance(2);
        Assert.Equal(200, view.Content.Position.Y, 0.5f);
    }

    [Fact]
    public void The_mouse_wheel_scrolls_the_row_under_the_pointer_and_at_its_end_the_page_around_it()
    {
        var page = TestGame.Place("page", "center 800 600").Add<ScrollView>();
        page.Content = TestGame.Place("text", "wide-top 0 0 0 2000", page.Node);
        var row = TestGame.Place("row", "top 0 -200 600 200", page.Content).Add<ScrollView>();
        row.Horizontal = true;
        // The row moves only sideways, yet an ordinary turn of the wheel has to scroll it too.
        row.Vertical = false;
        // The second turn reaches the row's end after 70 of its 130 units, and the rest is not
        // handed to the page. Only a turn that begins at the end moves the page. Sideways turns
        // move the row in the same way as upright ones.
        row.Content = TestGame.Place("things", "top-left 0 0 800 200", row.Node);
        // The turn of the wheel, and how far the row and the page have been scrolled after it. The row can be scrolled by 200 units, the page by 1400.
        (float X, float Y, float Along, float Down)[] turns =
        [
            (0, -1, 130, 0), (0, -1, 200, 0), (0, -1, 200, 130), (0, 1, 70, 130), (1, 0, 200, 130), (-1, 0, 70, 130), (0, 1, 0, 130), (0, 1, 0, 0),
        ];
        foreach (var (x, y, along, down) in turns)
        {
            InputQueue.Post(new(InputKind.Wheel, row.Node.WorldPosition, Amount: new(x, y)));
            // Long enough for the scrolling to come to rest before the places are compared.
            App.Advance(2);
            // Place.X grows from 0 at the left, but Place.Y falls from 1 at the top, so the page's
            // distance is counted from 1.
            Assert.Equal((along, down), (MathF.Round(200 * row.Place.X), MathF.Round(1400 * (1 - page.Place.Y))));
        }
    }

    [Fact]
    public void A_list_can_be_scrolled_by_its_scroll_bar()
    {
        var view = TestGame.Place("view", "center 400 400").Add<ScrollView>();
        view.Content = TestGame.Place("content", "wide-top 0 0 0 2000", view.Node);
        var track = TestGame.Place("track", "center 300 0 12 400");
        view.Bar = TestGame.Place("bar", "stretch", track);
        App.Advance(0.05f);
        // The bar is 80 of the track's 400 units long, so it can move by 320.
        var grip = view.Bar.Rect!.Box.Center;
        // Taking hold of the bar must not move it. From here on it keeps its distance to the
        // finger.
        Do(InputKind.PointerDown, grip);
        Assert.Equal(1, view.Place.Y, 0.001f);
        Do(InputKind.PointerMoved, grip - new Vector2(0, 160));
        Assert.Equal(0.5f, view.Place.Y, 0.001f);
        Do(InputKind.PointerUp, grip - new Vector2(0, 160));
        // The centre of the track now lies under the bar, which was dragged to the middle, so this
        // tap changes nothing.
        Tap(track);
        Assert.Equal(0.5f, view.Place.Y, 0.001f);
        // A press on the bare track, 5 units above its lower end, brings the bar there at once.
        Do(InputKind.PointerDown, track.WorldPosition - new Vector2(0, 195));
        Assert.Equal(0, view.Place.Y, 0.001f);
    }

    [Fact]
    public void A_joystick_reports_touches_keys_and_the_mouse_in_the_same_way()
    {
        var stick = TestGame.Place("stick", "center 200 200").Add<Stick>();
        stick.Threshold = 0.5f;
        stick.Keys = true;
        stick.Mouse = 1; // the left button
        stick.Acted += act => mHeard.Add(act.ToString());
        const string shot = "ShootStarted DraggedPast ShootStopped ReleasedPast";
        // Compares the actions since the last check. It also makes sure that the stick is back at
        // rest, since a value left over would keep the player moving.
        void Check(string expected)
        {
            Assert.Equal(expected, string.Join(" ", mHeard));
            Assert.Equal(default, stick.Value);
            mHeard.Clear();
        }
        var middle = stick.Node.WorldPosition;
        Do(InputKind.PointerDown, middle, finger: 1);
        Do(InputKind.PointerMoved, middle + new Vector2(80, 0), finger: 1);
        // The stick is 200 wide, so its edge is 100 from the middle and 80 units give 0.8. That is
        // more than the threshold of 0.5 and causes DraggedPast.
        Assert.Equal(new Vector2(0.8f, 0), stick.Value);
        Do(InputKind.PointerUp, middle + new Vector2(80, 0), finger: 1);
        Check(shot);
        InputQueue.Post(new(InputKind.KeyDown, Text: "D"));
        App.Advance(0.01f);
        InputQueue.Post(new(InputKind.KeyUp, Text: "D"));
        App.Advance(0.01f);
        Check(shot);
        // The mouse aims from the middle of the screen, not from the stick, so this press is
        // already far past the threshold.
        Do(InputKind.PointerDown, Screen.Size / 2 + new Vector2(500, 0));
        Do(InputKind.PointerUp, Screen.Size / 2 + new Vector2(500, 0));
        Check(shot);
        Do(InputKind.PointerDown, middle, finger: 1);
        Do(InputKind.PointerUp, middle, finger: 1);
        // A touch that stays in the middle never passes the threshold, so neither of the two
        // actions about it is reported.
        Check("ShootStarted ShootStopped");
        // The mouse ignores the joystick and shoots at what lies behind it.
        Do(InputKind.PointerDown, middle + new Vector2(90, 0));
        Do(InputKind.PointerUp, middle + new Vector2(90, 0));
        Check(shot);
        // Another window comes to the front while the button is still down.
        Do(InputKind.PointerDown, middle + new Vector2(90, 0));
        // A lost pointer has to end the shot just as a release does, or the stick would go on
        // shooting.
        Do(InputKind.PointerLost, middle + new Vector2(90, 0));
        Check(shot);
    }

    [Fact]
    public void Movement_keys_go_by_their_position_and_typed_codes_by_the_printed_letter()
    {
        // a French keyboard
        Keys.Learn(static letter => letter switch { 'W' => "Z", 'Z' => "W", 'A' => "Q", 'Q' => "A", _ => $"{letter}" });
        InputQueue.Post(new(InputKind.KeyDown, Text: "Z"));
        InputQueue.Post(new(InputKind.KeyDown, Text: "Keypad 7"));
        App.Advance(0.01f);
        Assert.Equal(1, Keys.Axis("Vertical"));
        // WentDown asks for the position and WasTyped for the printed letter, so the same press is
        // W for one and Z for the other.
        Assert.True(Keys.WentDown("W"));
        Assert.False(Keys.WentDown("Z"));
        Assert.True(Keys.WasTyped("Z"));
        Assert.True(Keys.WentDown("7"));
        // Texts that name keys must show what is printed on them: Z for up, while S stays where it
        // is.
        Assert.Contains("Z or S", Texts.Find("GLASS_BRIDGE_FTUE_UP_OR_DOWN"));
    }

    [Fact]
    public void A_key_that_is_held_while_the_keyboard_changes_does_not_stay_down()
    {
        InputQueue.Post(new(InputKind.KeyDown, Text: "W"));
        App.Advance(0.01f);
        Keys.Learn(static letter => letter switch { 'W' => "Z", 'Z' => "W", _ => $"{letter}" });
        // The same physical key is now called Z, so this release has to end the press that began
        // as W.
        InputQueue.Post(new(InputKind.KeyUp, Text: "Z"));
        App.Advance(0.01f);
        // Back on the first layout, a press of W that had been left behind would show up as 1.
        Keys.Learn(static letter => $"{letter}");
        Assert.Equal(0, Keys.Axis("Vertical"));
    }

    [Fact]
    public void A_key_presses_only_buttons_that_can_be_tapped_and_Escape_closes_only_an_open_list()
    {
        var node = TestGame.Place("button", "center 100 100");
        var button = node.Add<Button>();
        button.Tapped += () => mHeard.Add("tapped");
        Assert.True(button.Click());
        var popup = TestGame.Place("popup", "center 400 400");
        popup.Add<Image>().Color = Color.White;
        // The popup's image covers the button, so a finger couldn't reach it and a key must not
        // either.
        Assert.False(button.Click());
        popup.Destroy();
        button.Interactable = false;
        Assert.False(button.Click());
        Assert.Single(mHeard);

        var list = TestGame.Place("list", "center 300 0 200 60").Add<DropDown>();
        list.Options = ["A", "B"];
        Tap(list.Node);
        Assert.NotNull(list.Node.Find("Options"));
        // The first Escape closes the list and is used up by that, so the rest of the game doesn't
        // see it. With no list open, the second one is seen.
        foreach (bool isOpen in (bool[])[true, false])
        {
            InputQueue.Post(new(InputKind.KeyDown, Text: "Escape"));
            App.Advance(0.01f);
            Assert.Equal(!isOpen, Keys.WentDown("Escape"));
            Assert.Null(list.Node.Find("Options"));
            // Without the release the next Escape would be a repeat and not a new press.
            InputQueue.Post(new(InputKind.KeyUp, Text: "Escape"));
            App.Advance(0.01f);
        }
    }

    [Fact]
    public void Players_see_the_hints_and_buttons_for_touch_or_for_the_mouse()
    {
        var label = TestGame.Place("hint", "center 200 200").Add<Label>();
        label.Term = "TAP TO SHOOT";
        // Both buttons lie at the same place, so the tap below tells which of them is active.
        var forTouch = Button("touch");
        var forKeys = Button("keys");
        forTouch.Add<OnlyTouch>();
        forKeys.Add<OnlyKeys>();
        // Goes from mouse to touch and back, so that the change is tested in both directions.
        foreach (bool isTouch in (bool[])[false, true, false])
        {
            int finger = isTouch ? 1 : 0; // 0 is the mouse
            // This first press only shows the game which device is used. Whatever it may hit is
            // cleared from mHeard before the real tap.
            Do(InputKind.PointerDown, default, finger);
            Do(InputKind.PointerUp, default, finger);
            Assert.Equal(isTouch, PlayedBy.Touch);
            Assert.Equal(isTouch ? "TAP TO SHOOT" : "CLICK TO SHOOT", label.Text);
            mHeard.Clear();
            Do(InputKind.PointerDown, forTouch.WorldPosition, finger);
            Do(InputKind.PointerUp, forTouch.WorldPosition, finger);
            Assert.Equal(isTouch ? "touch" : "keys", string.Join(" ", mHeard));
        }

        Node Button(string name)
        {
            var node = TestGame.Place(name, "center 300 0 100 100");
            node.Add<Button>().Tapped += () => mHeard.Add(name);
            return node;
        }
    }

    /// <summary>
    /// Press and release are handled in separate advances, both at the middle of the node. Whatever
    /// covers that point gets the tap instead.
    /// </summary>
    void Tap(Node node)
    {
        Do(InputKind.PointerDown, node.WorldPosition);
        Do(InputKind.PointerUp, node.WorldPosition);
    }

    /// <summary>
    /// Sends characters without key presses. They go to whichever field has the focus, so a test
    /// has to focus one first.
    /// </summary>
    static void Type(string text)
    {
        InputQueue.Post(new(InputKind.Text, Text: text));
        App.Advance(0.01f);
    }

    /// <summary>
    /// Posts one pointer event and lets time pass, so its effect can be checked right after the
    /// call. Finger 0, the default, is the mouse.
    /// </summary>
    static void Do(InputKind kind, Vector2 at, int finger = 0)
    {
        InputQueue.Post(new(kind, at, Finger: finger));
        App.Advance(0.02f);
    }
}
