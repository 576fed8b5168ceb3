using System.Numerics;
using Engine;
using QZ_MiniTasks;
using static QZ_MiniTasks.QZMiniTasks;
using QZ_MiniTasks.GhostBribe;
using QZ_MiniTasks.HarpPlay;
using QZ_MiniTasks.KnifeSort;
using QZ_MiniTasks.MissingLetter;
using QZ_MiniTasks.OddOne;
using QZ_MiniTasks.PicturePuzzleTask;
using QZ_MiniTasks.RunningWater;
using QZ_MiniTasks.RussianDoll;

namespace Client.Tests;

/// <summary>Plays the mini-games of the tasks with a hand on the mouse.</summary>
public sealed class MiniGameTests : IDisposable
{
    static readonly Dictionary<string, (QZMiniTasks Kind, string? Place, Action<Node> Play)> sGames = new()
    {
        ["tap"] = (eAdjustTheTap, null, TurnTheTap),
        ["candles"] = (eCandle, null, LightTheCandles),
        ["fireplace"] = (eFireplace, null, FeedTheFire),
        ["hells_gate"] = (eHellsGate, "H_L1", panel => HoldWithAFriend(panel.Find("stone")!)),
        ["lockdown"] = (eLockdown, "LockPos2", panel => HoldWithAFriend(panel.Find("HandImage")!)),
        ["monster_circle"] = (eMonsterSpawn, "Loc_1", TapTheCircles),
        ["ghost_bribe"] = (eGhostBribe, null, CountTheCoins),
        ["marbles"] = (eMarbleCollector, null, CountTheCoins),
        ["harp"] = (eHarpPlay, "Loc_1", RepeatTheMelody),
        ["gramophone"] = (eHarpPlay, "Loc_2", panel => Wind(panel.Find("crank")!)),
        ["stir_candy"] = (eStirTheCandy, null, panel => Wind(panel.Find("Handle")!)),
        ["picture_puzzle"] = (ePicturePuzzle, null, SolveThePuzzle),
        ["dolls"] = (eRussianDoll, null, NestTheDolls),
        ["chalices"] = (eOddOne, null, FindTheOddOne),
        ["library"] = (eLibrary, null, FindTheOddOne),
        ["knives"] = (eKnifeSort, null, SortThem),
        ["cookie_sort"] = (eCookieSort, null, SortThem),
        ["tv_remote"] = (eTvRemote, null, TuneTheTv),
        ["missing_letter"] = (eMissingLetter, null, FillTheGaps),
        ["watering_can"] = (eFillTheWaterCan, null, HoldForLong),
        ["watering_plants"] = (eWaterThePlants, null, HoldForLong),
        ["monster_mirror"] = (eMonsterSpawn, "Loc_2", panel => Wipe(panel.Find("mOverlay_1")!)),
    };

    readonly TestGame mGame = TestGame.BeforeTest();

    public MiniGameTests() => Content.Get<Template>("MiniTaskHost")!.Make();

    public static TheoryData<string> Games => [.. sGames.Keys];

    static QZ_MiniTasksManager Host => QZ_MiniTasksManager.mInstance!;

    public void Dispose() => mGame.Dispose();

    [Theory]
    [MemberData(nameof(Games))]
    public void A_mini_game_is_won_once_by_hand_and_is_fresh_when_it_opens_again(string game)
    {
        var (kind, place, play) = sGames[game];
        var won = 0;
        Host.OnMiniTaskCompleted += () => won++;
        for (var round = 1; round <= 2; round++)
        {
            Host.StartMiniTask(kind, place);
            App.Advance(0.5f);
            play(Host.mQZCurrentMiniTaskDetail!.TaskParentObject!);
            App.Advance(5);
            Assert.Equal(round, won);
            Assert.Equal(eNone, Host.mCurrentActiveMiniTask);
        }
    }

    static void TurnTheTap(Node panel)
    {
        var wheel = panel.Find("handle")!;
        var middle = wheel.WorldPosition;
        var wanted = panel.Get<RWGamePlayController>()!.RequiredWaterLevel * 360;
        Hand.Press(middle + new Vector2(0, 150));
        // a first small move only begins the drag
        for (var angle = 0f; angle < wanted; angle += 5) Turn(angle);
        Turn(wanted);
        Hand.Release();
        App.Advance(1.2f);

        void Turn(float angle) => Hand.Move(middle + 150 * new Vector2(MathF.Sin(float.DegreesToRadians(angle)), MathF.Cos(float.DegreesToRadians(angle))), 1);
    }

    static void LightTheCandles(Node panel)
    {
        var match = panel.Find("MatchStick")!;
        // the flame sits above the finger
        var flame = new Vector2(112, 66);
        Hand.Press(Hand.MiddleOf(match));
        Hand.Move(panel.Find("striker")!.WorldPosition - flame);
        Hand.Move(panel.Find("striker")!.WorldPosition - flame + new Vector2(0, 200));
        foreach (var i in (int[])[2, 1, 3, 0, 4])
        {
            Hand.Move(panel.Find($"candle_{i}")!.WorldPosition - flame + new Vector2(0, 20));
            App.Advance(1);
        }
        Hand.Release();
    }

    static void FeedTheFire(Node panel)
    {
        var fire = Hand.MiddleOf(panel.Find("fire")!);
        for (var i = 0; i < 5; i++) Hand.Drag(panel.Find($"Log_{i}")!.WorldPosition, fire);
    }

    static void HoldWithAFriend(Node stone)
    {
        Hand.Press(Hand.MiddleOf(stone));
        GameManager.GetInstance().PublishEvent(new SabotageFixedEvent { TaskId = "S1" });
        Hand.Release();
    }

    static void TapTheCircles(Node panel)
    {
        App.Advance(2);
        for (var i = 0; i < 5; i++)
        {
            var lit = panel.GetAllBelow<MSIndividualCircle>().First(circle => circle.Node.Get<Image>()!.Alpha is > 0 and < 1);
            Hand.Tap(lit.Node, 1);
        }
    }

    /// <summary>In rows from its lower left corner.</summary>
    static void Wipe(Node layer)
    {
        var size = layer.GetBelow<Image>()!.Sprite!.Size;
        Hand.Press(layer.WorldPosition);
        for (var y = 20f; y < size.Y; y += 60)
        {
            Hand.Move(layer.WorldPosition + new Vector2(0, y), 3);
            Hand.Move(layer.WorldPosition + new Vector2(size.X, y), 3);
        }
        Hand.Release();
    }

    static void CountTheCoins(Node panel)
    {
        foreach (var bag in panel.GetAllBelow<ItemCounterSinkArea>())
            for (var i = 0; i < 12 && bag.mRequiredItemCount > 0; i++)
            {
                var pile = panel.GetBelow<ItemCounterGameController>()!.Pile.GetAllBelow<CounterItem>();
                var coin = pile.Where(coin => bag.Takes(coin.mItemType) && coin.ItemValue <= bag.mRequiredItemCount).MaxBy(coin => coin.ItemValue)!;
                Hand.Drag(coin.Node.WorldPosition, bag.Node.GetBelow<CircleCollider>()!.Node.WorldPosition);
                App.Advance(0.6f);
            }
    }

    static void RepeatTheMelody(Node panel)
    {
        var strings = panel.GetAllBelow<HPHarpString>();
        var heard = new List<Node>();
        for (var i = 0; i < 100 && heard.Count < 3; i++)
        {
            App.Advance(0.1f);
            if (Array.Find(strings, s => s.Node.GetBelow<Skeleton>()!.Color.R < 0.75f) is { } lit && heard.LastOrDefault() != lit.Node) heard.Add(lit.Node);
        }
        App.Advance(1);
        foreach (var harpString in heard) Hand.Tap(harpString);
    }

    static void Wind(Node crank)
    {
        var middle = crank.WorldPosition;
        Hand.Press(middle + new Vector2(0, 120));
        for (var angle = 0f; angle < 3600; angle += 30)
            Hand.Move(middle + 120 * new Vector2(MathF.Sin(float.DegreesToRadians(angle)), MathF.Cos(float.DegreesToRadians(angle))), 1);
        Hand.Release();
    }

    static void SolveThePuzzle(Node panel)
    {
        foreach (var piece in panel.GetAllBelow<PPPuzzlePiece>()) Hand.Drag(piece.Node.WorldPosition, panel.Find($"holder{piece.PuzzlePieceId}")!.WorldPosition);
    }

    static void NestTheDolls(Node panel)
    {
        foreach (var doll in panel.GetAllBelow<RD_DollBehaviour>().OrderBy(doll => doll.Size))
        {
            Hand.Drag(doll.Node.WorldPosition, panel.WorldPosition);
            App.Advance(0.3f);
        }
    }

    static void FindTheOddOne(Node panel)
    {
        App.Advance(1);
        Hand.Tap(panel.GetAllBelow<OO_Content>().Single(cell => cell.IsOddOne).Node);
    }

    static void SortThem(Node panel)
    {
        App.Advance(0.5f);
        var items = panel.GetAllBelow<MatchItem>();
        // what is loose lies askew
        foreach (var loose in items.Where(item => item.Node.Angle != 0))
            Hand.Drag(loose.Node.WorldPosition, items.Single(slot => slot.Node.Angle == 0 && slot.mItemId == loose.mItemId).Node.WorldPosition);
    }

    static void TuneTheTv(Node panel)
    {
        var keys = panel.Find("mRemoteButtonHolder")!.Children;
        foreach (var digit in panel.Find("mChannelNumberText")!.Get<Label>()!.Text) Hand.Tap(Array.Find(keys, key => key.GetBelow<Label>()?.Text == $"{digit}")!);
    }

    static void FillTheGaps(Node panel)
    {
        var letters = panel.GetAllBelow<MLLetter>();
        foreach (var gap in letters.Where(letter => letter.Node.Name.StartsWith("row", StringComparison.Ordinal) && !letter.Node.Find(letter.Node.Name + "_normal")!.Active))
            Hand.Drag(letters.Single(letter => letter.Node.Name.StartsWith("tile", StringComparison.Ordinal) && letter.LetterId == gap.LetterId).Node.WorldPosition, gap.Node.WorldPosition);
    }

    static void HoldForLong(Node panel)
    {
        Hand.Press(panel.WorldPosition);
        App.Advance(8);
        Hand.Release();
    }
}
