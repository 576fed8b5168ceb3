/*
 * Maps the name of a mini-game to an action that makes one wrong move on the game's panel, using
 * the simulated Hand. The journal test looks the action up by name and runs it twice on the same
 * open panel, with a pause for recovery between, so it has to work again after its own mistake.
 * Most actions read from the panel what the game wants at that moment and choose something else,
 * so they don't depend on a fixed layout. No state is kept here between calls.
 */
using System.Numerics;
using Engine;
using JB_MiniTasks.CollectTheCash;
using JB_MiniTasks.DisableAlarm;
using JB_MiniTasks.MugShot;
using QZ_MiniTasks;
using QZ_MiniTasks.GhostBribe;
using QZ_MiniTasks.HarpPlay;
using QZ_MiniTasks.KnifeSort;
using QZ_MiniTasks.MissingLetter;
using QZ_MiniTasks.OddOne;
using QZ_MiniTasks.PicturePuzzleTask;
using QZ_MiniTasks.RussianDoll;

namespace Client.Tests;

/// <summary>Mistakes that players make in the mini-games, by the names of <see cref="MiniGameTests.sGames"/>.</summary>
static class MiniGameSlips
{
    /// <summary>Offset from the middle of a panel to a place where nothing lies.</summary>
    static readonly Vector2 sAside = new(0, -330);

    /// <summary>
    /// The keys have to match the names in sGames exactly: the journal test looks them up with
    /// TryGetValue and skips the slips of a game that has no entry here.
    /// </summary>
    public static readonly Dictionary<string, Action<Node>> All = new()
    {
        // The match has to be struck first.
        ["candles"] = panel => Drag(panel.Find("MatchStick")!, panel.Find("candle_2")!.WorldPosition + new Vector2(0, 20), holdTime: 0.5f),
        ["fireplace"] = panel => Drag(panel.Find("Log_0")!, panel.WorldPosition + sAside),
        ["hells_gate"] = panel => LetGoTooEarly(panel.Find("stone")!, after: 0.5f),
        ["lockdown"] = panel => LetGoTooEarly(panel.Find("HandImage")!, after: 0.5f),
        ["monster_circle"] = TapDarkCircle,
        ["ghost_bribe"] = PutIntoWrongBag,
        ["marbles"] = PutIntoWrongBag,
        ["harp"] = PlayWrongString,
        ["gramophone"] = panel => WindALittle(panel.Find("crank")!),
        ["stir_candy"] = panel => WindALittle(panel.Find("Handle")!),
        ["picture_puzzle"] = PutPieceIntoWrongPlace,
        // The smallest doll has to come first.
        ["dolls"] = panel => Drag(panel.GetAllBelow<RD_DollBehaviour>().MaxBy(doll => doll.Size)!.Node, panel.WorldPosition),
        ["chalices"] = TakeWrongOne,
        ["library"] = TakeWrongOne,
        ["knives"] = PutIntoWrongSlot,
        ["cookie_sort"] = PutIntoWrongSlot,
        ["tv_remote"] = TypeWrongChannel,
        ["missing_letter"] = PutWrongLetter,
        ["watering_can"] = panel => LetGoTooEarly(panel, after: 1),
        ["watering_plants"] = panel => LetGoTooEarly(panel, after: 1),
        ["lock"] = PushTooFar,
        ["alarm"] = PressTooEarly,
        ["cash"] = TakeTheTrap,
        ["cell"] = TypeWrongCode,
        ["vending"] = WantWrongSnack,
        ["fingerprint"] = panel => LetGoTooEarly(panel.Find("Scanner")!, after: 1),
        ["mugshot"] = WearWrongHat,
        ["find_object"] = TapWrongObject,
        ["bomb"] = CutWrongWire,
        // The switches have to be pushed up.
        ["blackout"] = panel => Drag(panel.Find("Switch0")!, panel.Find("Switch0")!.WorldPosition - new Vector2(0, 100)),
    };

    /// <summary>
    /// Holds the thing at its destination for holdTime seconds before letting go, for games in
    /// which it has to stay there a while, as the match does at the candle. With 0 it is dropped at
    /// once.
    /// </summary>
    static void Drag(Node thing, Vector2 to, float holdTime = 0)
    {
        Hand.Press(thing.WorldPosition);
        Hand.Move(to, steps: 10);
        App.Advance(holdTime);
        Hand.Release();
    }

    static void LetGoTooEarly(Node thing, float after)
    {
        Hand.Press(Hand.MiddleOf(thing));
        App.Advance(after);
        Hand.Release();
    }

    /// <summary>
    /// The target image shows the same sprite as the wanted object, so the first object with
    /// another sprite is wrong.
    /// </summary>
    static void TapWrongObject(Node panel)
    {
        var wanted = panel.Find("TargetImage")!.Get<Image>()!.Sprite;
        Hand.Tap(panel.Find("Objects")!.Children.First(thing => thing.Get<Image>()!.Sprite != wanted));
    }

    /// <summary>
    /// A dark circle is one whose image is fully transparent, with an alpha of exactly 0; one that
    /// is still fading doesn't count.
    /// </summary>
    static void TapDarkCircle(Node panel)
    {
        App.Advance(2);
        Hand.Tap(panel.GetAllBelow<MSIndividualCircle>().First(circle => circle.Node.Get<Image>()!.Alpha == 0).Node);
    }

    /// <summary>Drags the most valuable coin into the first bag, from there into the other, and back to the pile.</summary>
    static void PutIntoWrongBag(Node panel)
    {
        // The coin is dropped at the node of a bag's collider rather than at the bag's own
        // position. Ending at the pile lets the second slip start from there again.
        var bags = panel.GetAllBelow<ItemCounterSinkArea>();
        var coin = panel.GetAllBelow<CounterItem>().MaxBy(coin => coin.ItemValue)!;
        foreach (var bag in bags) Drag(coin.Node, bag.Node.GetBelow<CircleCollider>()!.Node.WorldPosition);
        Drag(coin.Node, panel.GetBelow<ItemCounterGameController>()!.Pile.WorldPosition);
    }

    static void PlayWrongString(Node panel)
    {
        // Listen gives the strings in the order to be played, so any string but heard[0] is wrong
        // as the first note.
        var heard = MiniGameTests.Listen(panel);
        Hand.Tap(panel.GetAllBelow<HPHarpString>().First(one => one.Node != heard[0]).Node);
    }

    static void WindALittle(Node crank)
    {
        const float kRadius = 120, kTwoTurns = 720;
        Hand.Press(crank.WorldPosition + new Vector2(0, kRadius));
        // The angles run 0, 30, ... 690, which makes 24 moves. Small steps keep the hand near the
        // circle; larger ones would cut across it.
        for (float angle = 0; angle < kTwoTurns; angle += 30) Hand.Move(Hand.PointOnCircle(crank.WorldPosition, kRadius, angle), steps: 1);
        Hand.Release();
    }

    static void PutPieceIntoWrongPlace(Node panel)
    {
        var piece = panel.GetAllBelow<PPPuzzlePiece>()[0];
        // Takes the holder after the right one, wrapping round: piece 0 goes to holder1, piece 3
        // to holder0.
        Drag(piece.Node, panel.Find($"holder{(piece.PuzzlePieceId + 1) % 4}")!.WorldPosition);
    }

    static void TakeWrongOne(Node panel)
    {
        App.Advance(1);
        Hand.Tap(panel.GetAllBelow<OO_Content>().First(cell => !cell.IsOddOne).Node);
    }

    static void PutIntoWrongSlot(Node panel)
    {
        App.Advance(0.5f);
        var items = panel.GetAllBelow<MatchItem>();
        // Items that aren't sorted yet are tilted.
        var loose = items.First(item => item.Node.Angle != 0);
        // Items and slots are both MatchItems, told apart by their angle. The slot must have
        // another id than the loose item, or the drop would be correct.
        var wrongSlot = items.First(slot => slot.Node.Angle == 0 && slot.mItemId != loose.mItemId);
        Drag(loose.Node, wrongSlot.Node.WorldPosition);
    }

    static void TypeWrongChannel(Node panel)
    {
        // The label is read once, before the first tap: for 472, the keys 2, 7 and 4 are tapped.
        // Children without a label are passed over.
        var keys = panel.Find("mRemoteButtonHolder")!.Children;
        // No digit occurs twice, so the reversed number is always another one.
        foreach (char digit in panel.Find("mChannelNumberText")!.Get<Label>()!.Text.Reverse())
            Hand.Tap(Array.Find(keys, key => key.GetBelow<Label>()?.Text == $"{digit}")!);
    }

    static void PutWrongLetter(Node panel)
    {
        var letters = panel.GetAllBelow<MLLetter>();
        // A gap is a letter of the row whose "_normal" child is hidden: for a node named row2,
        // that is row2_normal. A tile with another LetterId is the wrong one for it.
        var gap = letters.First(letter => IsIn("row", letter) && !letter.Node.Find(letter.Node.Name + "_normal")!.Active);
        var wrongTile = letters.First(letter => IsIn("tile", letter) && letter.LetterId != gap.LetterId);
        Drag(wrongTile.Node, gap.Node.WorldPosition);

        static bool IsIn(string place, MLLetter letter) => letter.Node.Name.StartsWith(place, StringComparison.Ordinal);
    }

    static void PushTooFar(Node panel)
    {
        App.Advance(1.5f);
        var bar = panel.GetAllBelow<JB_MiniTasks.LockPick.LP_LockBar>()[0].Node;
        Hand.Press(panel.WorldPosition);
        // The pin rises until it has been pushed too far, and then drops back.
        float lastHeight;
        // Goes on frame by frame with the hand still pressed, until a frame leaves the pin lower
        // than the one before. A frame without movement doesn't end the loop. lastHeight is
        // declared outside because the condition can't see variables of the loop's body.
        do
        {
            lastHeight = bar.Position.Y;
            App.Advance(1 / 60f);
        }
        while (bar.Position.Y >= lastHeight);
        Hand.Release();
    }

    static void PressTooEarly(Node panel)
    {
        // Chooses a light that is inactive at this moment, and taps the node below it that holds
        // its Touch component.
        var inactive = panel.GetAllBelow<DAAlarmLights>().First(light => light.mState == AlarmLightState.Inactive);
        Hand.Tap(inactive.Node.GetBelow<Touch>()!.Node);
    }

    static void TakeTheTrap(Node panel)
    {
        App.Advance(0.5f);
        var trap = panel.GetAllBelow<CCCashBundle>().First(bundle => bundle.BundleType == LockerItems.eTNT);
        Drag(trap.Node, Hand.MiddleOf(panel.Find("CashDropArea")!));
    }

    static void TypeWrongCode(Node panel)
    {
        App.Advance(2);
        // The code is read after the wait and typed backwards, so 1234 becomes 4321.
        MiniGameTests.Type(panel, string.Concat(MiniGameTests.CodeOfCell(panel).Reverse()));
    }

    static void WantWrongSnack(Node panel)
    {
        string wanted = panel.Find("RequiredItemHolder")!.GetBelow<JB_MiniTasks.VendingMachine.VMRackItem>()!.Node.Name;
        // Snacks are compared by the names of their nodes. The label of a rack with another snack
        // gives the number to type, which is then confirmed with EnterBtn.
        var rack = panel.GetAllBelow<JB_MiniTasks.VendingMachine.VMRackItemHolder>().First(rack => rack.mItemInRack.Node.Name != wanted);
        MiniGameTests.Type(panel, rack.Node.GetBelow<Label>()!.Text);
        Hand.Tap(panel.Find("EnterBtn")!);
    }

    static void WearWrongHat(Node panel)
    {
        var name = panel.Find("HatName")!.Get<Label>()!;
        // The name of the wanted hat may appear late, so this waits up to 100 × 0.1 = 10 seconds.
        // While the label is blank, each named hat would differ from it, and the right one could
        // be picked by accident.
        for (int i = 0; i < 100 && name.Text == ""; i++) App.Advance(0.1f);
        var wrongHat = panel.GetAllBelow<MSCharacter>().First(item => item.Name != name.Text);
        Drag(wrongHat.Node, Hand.MiddleOf(panel.Find("HatDropArea")!));
    }

    static void CutWrongWire(Node panel)
    {
        var sign = panel.Find("Required1")!.Get<Image>()!.Sprite;
        // Finds the first of the four wires whose icon differs from the first required sign.
        int wire = Enumerable.Range(0, 4).First(wire => panel.Find($"Icon{wire}")!.Get<Image>()!.Sprite != sign);
        // The cut crosses the wire 138 below its node's position, from 60 left of it to 60 right,
        // in four steps of 30.
        var middle = panel.Find($"Wire{wire}")!.WorldPosition + new Vector2(0, -138);
        Hand.Drag(middle - new Vector2(60, 0), middle + new Vector2(60, 0), steps: 4);
    }
}
