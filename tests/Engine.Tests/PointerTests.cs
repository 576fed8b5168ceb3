/*
 * Checks which nodes hear of a pointer event, and in which order. Listener places a node that
 * writes its events into mHeard, which the nodes of a test share, so the list shows the order
 * across nodes. Do posts one event and advances the game, so that it is handled before the next is
 * posted; TakeHeard returns the list and empties it. The pointer's state lasts from one event to
 * the next, so what a test expects depends on the events before.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class PointerTests : IDisposable
{
    readonly TestGame mGame = new();
    readonly List<string> mHeard = [];

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_tap_and_a_drag_report_their_events_in_order()
    {
        var card = Listener("card", "center 100 100");
        Listener("target", "center 300 0 100 100");
        var middle = card.WorldPosition;
        // Brings the Enter before the press. The pointer then stays over the card, so the second
        // press has no Enter.
        Do(InputKind.PointerMoved, middle);
        Do(InputKind.PointerDown, middle);
        Do(InputKind.PointerUp, middle);
        Assert.Equal("card.Enter card.Down card.Up card.Click", TakeHeard());

        Do(InputKind.PointerDown, middle);
        Do(InputKind.PointerMoved, middle + new Vector2(9, 0)); // too short for a drag
        Assert.Equal("card.Down", TakeHeard());
        // One long move gives everything from DragStart to target.Enter. The pressed card still
        // gets the Up, although the pointer is over the target, and Drop comes before DragEnd.
        Do(InputKind.PointerMoved, middle + new Vector2(300, 0));
        Do(InputKind.PointerUp, middle + new Vector2(300, 0));
        Assert.Equal("card.DragStart card.Drag card.Exit target.Enter card.Up target.Drop card.DragEnd", TakeHeard());
    }

    [Fact]
    public void A_touch_that_the_system_cancels_neither_taps_nor_drops()
    {
        var middle = Listener("card", "center 100 100").WorldPosition;
        Do(InputKind.PointerDown, middle);
        Do(InputKind.PointerLost, middle);
        Assert.Equal("card.Enter card.Down card.Up", TakeHeard());

        // There is no Enter, as losing the pointer brought no Exit. The move of 20 stays on the
        // card, which reaches 50 from its middle. The lost drag still gets its DragEnd.
        Do(InputKind.PointerDown, middle);
        Do(InputKind.PointerMoved, middle + new Vector2(20, 0));
        Do(InputKind.PointerLost, middle + new Vector2(20, 0));
        Assert.Equal("card.Down card.DragStart card.Drag card.Up card.DragEnd", TakeHeard());
    }

    [Fact]
    public void The_topmost_node_receives_a_tap_or_passes_it_on_to_its_parent()
    {
        var below = Listener("below", "center 200 200");
        var above = TestGame.Place("above", "center 100 100");
        // An Image alone is enough to catch a tap and keep it from the node below. Once it is a
        // child of that node, the tap is passed on.
        above.Add<Image>();
        Tap(above.WorldPosition);
        Assert.Equal("", TakeHeard());
        above.SetParent(below);
        Tap(above.WorldPosition);
        Assert.Equal("below.Enter below.Down below.Up below.Click", TakeHeard());
        // Created last and just as large, but its order of -1 puts it behind the others.
        Listener("behind", "center 200 200").Add<Canvas>().Order = -1;
        Tap(above.WorldPosition);
        Assert.Equal("below.Down below.Up below.Click", TakeHeard());
    }

    [Fact]
    public void Groups_masks_and_scale_0_let_the_pointer_through()
    {
        Listener("back", "center 400 400");
        var front = Listener("front", "center 400 400");
        var holder = TestGame.Place("holder", "center 400 400");
        front.SetParent(holder);
        // Each check builds on the changes before it, so their order matters; Alpha, for example,
        // stays 0 to the end. Only the last event is compared, because Enter and Exit may precede
        // it when another node is hit.
        void Check(string who, Action change)
        {
            change();
            TakeHeard();
            Tap(holder.WorldPosition + new Vector2(50, 0));
            Assert.EndsWith(who + ".Click", TakeHeard());
        }
        var group = holder.Add<FadeGroup>();
        Check("front", () => group.Alpha = 0); // can't be seen, but still takes taps
        Check("back", () => group.Touchable = false);
        Check("front", () => group.Touchable = true);
        // The holder reaches 200 to the right of its middle. The padding leaves 20 of that, and
        // the tap is at 50.
        Check("back", () => holder.Add<Mask>().Padding = new() { Right = 180 }); // hides the tapped point
        Check("front", () => holder.Get<Mask>()!.Enabled = false);
        Check("back", () => front.Scale = default);
    }

    [Fact]
    public void A_list_takes_the_drag_and_the_pressed_card_is_released_at_once()
    {
        var list = TestGame.Place("list", "center 400 400");
        list.Add<Image>();
        list.Add<Dragged>().Heard = mHeard;
        // Leaves drags to the list above it. "released" must come before "drag", and "tapped" must
        // not come at all, though the pointer is still on the button, 20 from its middle.
        var button = TestGame.Place("button", "center 100 100", list).Add<Button>();
        button.Pressed += () => mHeard.Add("pressed");
        button.Released += () => mHeard.Add("released");
        button.Tapped += () => mHeard.Add("tapped");
        var middle = list.WorldPosition;
        Do(InputKind.PointerDown, middle);
        Do(InputKind.PointerMoved, middle + new Vector2(0, 20));
        Do(InputKind.PointerUp, middle + new Vector2(0, 20));
        Assert.Equal("pressed released drag", TakeHeard());
    }

    /// <summary>
    /// The button reaches 30 from its middle. Moved by 90, it begins 60 away from the pointer,
    /// which is then over the seat, itself a button; a pointer that moves by 50 ends on the seat
    /// too. The press counts as a tap only if the pointer stayed and nothing covers the place.
    /// </summary>
    [Theory]
    [InlineData("slides away", "tapped")]
    [InlineData("slides below a cover", "")]
    [InlineData("stays, but the pointer moves", "")]
    public void A_press_without_movement_clicks_its_button_even_if_the_button_moves_away(string what, string heard)
    {
        var seat = TestGame.Place("seat", "center 400 400");
        seat.Add<Button>();
        var button = TestGame.Place("button", "center 60 60", seat).Add<Button>();
        button.Tapped += () => mHeard.Add("tapped");
        var hand = button.Node.WorldPosition;
        Do(InputKind.PointerDown, hand);
        switch (what)
        {
            case "slides away":
                button.Node.WorldPosition += new Vector2(90, 0);
                break;
            case "slides below a cover":
                button.Node.WorldPosition += new Vector2(90, 0);
                TestGame.Place("cover", "center 600 600").Add<Image>();
                break;
            case "stays, but the pointer moves":
                hand += new Vector2(0, 50);
                break;
        }
        Do(InputKind.PointerUp, hand);
        Assert.Equal(heard, TakeHeard());
    }

    [Fact]
    public void A_second_finger_counts_only_with_multi_touch()
    {
        var pad = Listener("pad", "center 400 400");
        foreach (bool isMultiTouch in new[] { true, false })
        {
            Pointer.MultiTouch = isMultiTouch;
            // Both fingers are posted before a single advance, so they arrive together.
            for (var finger = 1; finger <= 2; finger++) InputQueue.Post(new(InputKind.PointerDown, pad.WorldPosition, Finger: finger));
            App.Advance(0.01f);
            Assert.Equal(isMultiTouch ? 2 : 1, mHeard.Count(what => what == "pad.Down"));
            for (var finger = 1; finger <= 2; finger++) InputQueue.Post(new(InputKind.PointerUp, pad.WorldPosition, Finger: finger));
            App.Advance(0.01f);
            // A lifted finger also leaves the pad, unlike the pointer in the tests above, which
            // stays over its node.
            Assert.Equal("pad.Exit", mHeard[^1]);
            mHeard.Clear();
        }
    }

    Node Listener(string name, string rect)
    {
        var node = TestGame.Place(name, rect);
        node.Add<Image>();
        node.Add<Everything>().Heard = mHeard;
        return node;
    }

    void Tap(Vector2 at)
    {
        Do(InputKind.PointerDown, at);
        Do(InputKind.PointerUp, at);
    }

    static void Do(InputKind kind, Vector2 at)
    {
        InputQueue.Post(new(kind, at));
        App.Advance(0.01f);
    }

    /// <summary>Returns and deletes the reported events.</summary>
    string TakeHeard()
    {
        var heard = string.Join(" ", mHeard);
        mHeard.Clear();
        return heard;
    }

    sealed class Everything : Component
    {
        /// <summary>
        /// Listener replaces this with the list of the test, so that the nodes write into one.
        /// </summary>
        internal List<string> Heard = [];

        protected override void OnPointerEnter(Pointer p) => Heard.Add(Node.Name + ".Enter");
        protected override void OnPointerExit(Pointer p) => Heard.Add(Node.Name + ".Exit");
        protected override void OnPointerDown(Pointer p) => Heard.Add(Node.Name + ".Down");
        protected override void OnPointerUp(Pointer p) => Heard.Add(Node.Name + ".Up");
        protected override void OnPointerClick(Pointer p) => Heard.Add(Node.Name + ".Click");
        protected override void OnDragStart(Pointer p) => Heard.Add(Node.Name + ".DragStart");
        protected override void OnDrag(Pointer p) => Heard.Add(Node.Name + ".Drag");
        protected override void OnDragEnd(Pointer p) => Heard.Add(Node.Name + ".DragEnd");
        protected override void OnDrop(Pointer p) => Heard.Add(Node.Name + ".Drop");
    }

    /// <summary>Reacts only to drags.</summary>
    sealed class Dragged : Component
    {
        /// <summary>
        /// Replaced with the list that the button's events also go to, which makes their order
        /// visible.
        /// </summary>
        internal List<string> Heard = [];

        protected override void OnDragStart(Pointer p) => Heard.Add("drag");
    }
}
