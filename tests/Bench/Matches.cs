using System.Numerics;
using Client;
using Engine;
using Protocol.Rooms;
using QZ.UI.Friends;
using Quorrels;
using Quorrels.UI.Screens;
using Server;
using VelMora.Core;
using VelMora.Core.Models;
using VelMora.Voice;

namespace Bench;

/// <summary>Measures matches, a lobby, and screens with long lists, all with the real server.</summary>
sealed class Matches : IDisposable
{
    /// <summary>Frames from the start of a match until the fighting begins.</summary>
    const int kTeamMatchOpening = 900, kRoyaleOpening = 1400;

    /// <summary>Frames from the start of a Devil Hunt until the roles have been revealed.</summary>
    const int kRoleReveal = 720;

    /// <summary>Frames until a screen or lobby is open and shows everything.</summary>
    const int kScreenOpening = 300;

    /// <summary>Frames until the screen after a round has faded in.</summary>
    const int kRoundResultOpening = 180;
    const int kMaxFramesToWait = 9000, kFriends = 250;
    const float kRingRadius = 5;

    /// <summary>Highest median time of a frame that isn't drawn, as a multiple of the reference frame's.</summary>
    const float kBudgetWithoutDrawing = 0.4f;

    /// <summary>Scrolls a list back and forth.</summary>
    sealed class Scroller : Component
    {
        float mScrolled;

        /// <summary>Scrolling speed, in lengths of the list per second.</summary>
        internal float Pace { get; set; }

        protected override void OnFrame()
        {
            mScrolled += Pace * Clock.Delta;
            // While this rises from 0 to 2, the factor below rises from 0 to 1 and falls back to 0.
            float way = mScrolled % 2;
            Node.Get<ScrollList>()!.Factor = 1 - Math.Abs(1 - way);
        }
    }

    static readonly Rules.LobbyRules.PaceRules kSlowPace = new(FillWithBotsAfter: 15, BotEvery: 0.1, Countdown: 5, Begin: 1);

    readonly LocalServer mServer;
    readonly Dictionary<string, Func<DriveLine, IEnumerable<object?>>> mCommands = [];

    internal Matches()
    {
        var options = new LocalServerOptions { DataFolder = Path.Combine(App.Options.Data, "server"), ContentFolder = App.Options.Content, Seed = 1 };
        mServer = Task.Run(() => ServerProgram.Start(options)).GetAwaiter().GetResult();
        ServerAddress.Current = new ServerAddress("localhost", mServer.BackendPort, mServer.RoomPort, mServer.Certificate);
        DriveMode.SkipTutorials();
        Scenes.Load(GameProgram.kFirstScene);
        new MatchCommands().AddTo(mCommands);
    }

    internal bool Team(Measure measure)
    {
        Enter("QVTDM", kTeamMatchOpening);
        bool isMatchGood = measure.Run("a team match", Measure.kBudgetWithDrawing);
        int fighters = Gather();
        bool isFightGood = RunWithAndWithoutDrawing(measure, $"all {fighters} in one fight", Measure.kBudgetWithDrawing);
        return isMatchGood && isFightGood;
    }

    /// <summary>Measures a team match with three players who talk all the time, while the local player's microphone is on.</summary>
    internal bool Voices(Measure measure)
    {
        WaitForHome();
        Prefs.Set("mic_allowed", true);
        Microphone.Pretended = new PretendedMicrophone();
        using var talkers = Talker.Start(mServer);
        // Bots come late, so that there is room for all who talk.
        mServer.World.Lobby = mServer.World.Lobby with { Pace = kSlowPace, Alone = kSlowPace };
        talkers.StandardInput.WriteLine("come");
        Enter("QVTDM", kTeamMatchOpening);
        GameManager.GetInstance().InitVoiceChat(raiseEvent: true);
        bool isGood = AdvanceUntil(AreAllInVoiceChat)
            && RunWithAndWithoutDrawing(measure, $"a match with {Talker.kTalkers} who talk", Measure.kBudgetWithDrawing);
        talkers.StandardInput.Close();
        talkers.WaitForExit();
        return isGood;

        static bool AreAllInVoiceChat() =>
            VoiceChatSDKManager.GetInstance().CurrentVoiceChannel?.GetParticipants().Count() == Talker.kTalkers + 1;
    }

    /// <summary>Measures the shop while its whole list scrolls back and forth.</summary>
    internal static bool Shop(Measure measure)
    {
        WaitForHome();
        return OpenAndScroll<OfferShopScreen>(ScreenId.StarShopScreen, pace: 0.3f) && measure.Run("the shop while it scrolls", Measure.kBudgetWithDrawing);
    }

    /// <summary>Measures the list of friends, which shows each of them in their decorated room. Fifteen friends scroll by in a second.</summary>
    internal static bool Friends(Measure measure)
    {
        WaitForHome();
        for (int i = 0; i < kFriends; i++)
        {
            var friend = new VLFriend { playerId = $"friend-{i}", shortId = $"F{i}", displayName = $"Friend {i}" };
            friend.gameDetails = VLSDKManager.CurrentPlayerGame;
            VLFriendManager.Instance.AddFriend(VLConstants.ClientGameId, friend);
        }
        return OpenAndScroll<FriendListView>(ScreenId.FriendsScreenId, pace: 0.06f, hidesHome: true)
            && measure.Run($"{kFriends} friends while they scroll", Measure.kBudgetWithDrawing);
    }

    static void WaitForHome()
    {
        while (!UIManager.Instance.IsAlive() || UIManager.Instance.GetTopScreen() is not HomeScreen) Advance();
    }

    /// <summary>Opens a screen and keeps scrolling its list back and forth. Returns whether the list was found.</summary>
    static bool OpenAndScroll<T>(PopUp.Id screen, float pace, bool hidesHome = false) where T : Component
    {
        UIManager.Instance.QueuePush(screen, shouldHideCurrentScreen: hidesHome);
        for (int i = 0; i < kScreenOpening; i++) Advance();
        if (Scenes.Find<T>()?.Node.GetBelow<ScrollList>() is not { } list) return false;
        list.Node.Add<Scroller>().Pace = pace;
        return true;
    }

    /// <summary>Measures the lobby of the mansion with sixteen more figures that walk about in it, each followed by a pet.</summary>
    internal bool Lobby(Measure measure)
    {
        Play("host MURDER_MYSTERY");
        if (!AdvanceUntil(() => Scenes.Find<AcsLobbyPlayerController>() is not null)) return false;
        for (int i = 0; i < kScreenOpening; i++) Advance();
        var me = Scenes.Find<AcsLobbyPlayerController>()!.Node;
        for (int i = 0; i < PetOwner.kCount; i++) PetOwner.Add(me, i);
        for (int i = 0; i < kScreenOpening; i++) Advance();
        int pets = Scenes.FindAll<PetController>().Count(pet => pet.Node.GetBelow<Skeleton>() is not null);
        return RunWithAndWithoutDrawing(measure, $"{pets} pets in a lobby", Measure.kBudgetWithDrawing);
    }

    /// <summary>
    /// Measures all four squads of a battle royale on one spot at night. This is worse than any real fight, so frames that are drawn have no time budget.
    /// </summary>
    internal bool Crowd(Measure measure)
    {
        Enter("EVT-LAMPS", kRoyaleOpening);
        int fighters = Gather();
        return RunWithAndWithoutDrawing(measure, $"a royale's {fighters} in one fight", budget: null);
    }

    /// <summary>Measures the beginning of a Devil Hunt, in which walls limit the view.</summary>
    internal bool Mansion(Measure measure)
    {
        Play("match MURDER_MYSTERY");
        for (int i = 0; i < kRoleReveal; i++) Advance();
        return RunWithAndWithoutDrawing(measure, $"{MatchPeople.All.Count()} guests of the mansion", Measure.kBudgetWithDrawing);
    }

    /// <summary>Measures Jailbreak while cops chase robbers all over the prison, with the local player among them.</summary>
    internal bool Prison(Measure measure)
    {
        // A match can start with Mn players, and starts by itself with Ms. Bots fill the room up to Ms. Mx is the room's limit.
        mServer.World.Lobby.Rooms["cops"] = new() { Mn = 1, Ms = 12, Mx = 12 };
        Play("match COPS_N_ROBBERS");
        Play("bot on");
        return AdvanceUntil(() => Data.Game?.GameStatus == GameStatus.IN_PROGRESS)
            && RunWithAndWithoutDrawing(measure, $"a prison chase of {MatchPeople.All.Count()}", Measure.kBudgetWithDrawing);
    }

    /// <summary>Measures the lava game from the freezing stage on, so that the lightning after it is included.</summary>
    internal bool Lava(Measure measure) =>
        PartyAt(Ids.FIL_STATUS, Statuses.FL_FREEZING_STAGE) && measure.Run("the pool party under the lightning", Measure.kBudgetWithDrawing);

    /// <summary>Measures the bomb game while the bombs go round.</summary>
    internal bool Bombs(Measure measure) =>
        PartyAt(Ids.PTB_STATUS, Statuses.PB_CALM_STATE) && measure.Run("the pool party with three bombs", Measure.kBudgetWithDrawing);

    /// <summary>Starts a Pool Party with this game, and waits for one of its stages. Returns false if the stage doesn't come.</summary>
    bool PartyAt(string game, string stage)
    {
        mServer.World.FirstPartyGame = game;
        Play("match DEVIL_PLAYGROUND");
        Play("bot on");
        return AdvanceUntil(() => Data.State.Game().FindOne<Status>(Types.STATUS, game)?.CurrentStatus == stage);
    }

    internal bool Doll(Measure measure) =>
        PlaygroundAt(SquidGameType.RED_LIGHT_GREEN_LIGHT) && measure.Run("the playground before the doll", Measure.kBudgetWithDrawing);

    /// <summary>Measures the biscuit round, then the screen after it, which shows who is still in.</summary>
    internal bool Carving(Measure measure)
    {
        bool isRoundGood = PlaygroundAt(SquidGameType.HONEYCOMB) && measure.Run("the playground while it carves", Measure.kBudgetWithDrawing);
        SampleScreen.Open(ScreenId.EventInProgressResultScreenId.name, file: null);
        for (int i = 0; i < kRoundResultOpening; i++) Advance();
        bool isScreenGood = measure.Run("the wall after a round", Measure.kBudgetWithDrawing);
        return isRoundGood && isScreenGood;
    }

    /// <summary>Measures the island with both squads in a ring. Their controllers are switched off, so they stay there.</summary>
    internal bool Island(Measure measure)
    {
        // A match can start with Mn players, and starts by itself with Ms. Bots fill the room up to Ms. Mx is the room's limit.
        mServer.World.Lobby.Rooms["island"] = new() { Mn = 1, Ms = 16, Mx = 16 };
        Play("match SQUID_ISLAND");
        if (!AdvanceUntil(() => Data.Game?.GameStatus == GameStatus.IN_ISLAND)) return false;
        List<SRPlayerController> all = [.. GameManager.GetInstance().SRFigures()];
        var middle = GameManager.GetInstance().GetMySRPlayerController()!.Node.WorldPosition;
        foreach (var (index, figure) in all.Index())
        {
            figure.Enabled = false;
            figure.Node.WorldPosition = middle + PlaceInRing(index, all.Count);
        }
        return measure.Run($"the island's {all.Count} round the buzzer", Measure.kBudgetWithDrawing);
    }

    /// <summary>Starts a playground match with this round, and waits until the round begins. Returns false if it doesn't.</summary>
    bool PlaygroundAt(SquidGameType round)
    {
        mServer.World.FirstGame = round;
        Play("match SQUID_ROYALE");
        Play("bot on");
        return AdvanceUntil(() => Data.Game?.GameStatus == GameStatus.IN_PROGRESS);
    }

    static Protocol.Rooms.GameData Data => GameManager.GetInstance().GameData;

    static bool AdvanceUntil(Func<bool> test)
    {
        for (int i = 0; i < kMaxFramesToWait; i++)
        {
            if (test()) return true;
            Advance();
        }
        Console.WriteLine("What was to be measured did not come.");
        return false;
    }

    public void Dispose() => Task.Run(async () => await mServer.DisposeAsync()).GetAwaiter().GetResult();

    /// <summary>Places all fighters in a ring round the local player, and returns their number.</summary>
    static int Gather()
    {
        var all = Scenes.FindAll<PWPlayerController>(includeInactive: true);
        var middle = PWGameManager.Instance!.mainPlayer!.Node.WorldPosition;
        for (int i = 0; i < all.Length; i++) all[i].Node.WorldPosition = middle + PlaceInRing(i, all.Length);
        return all.Length;
    }

    /// <summary>Returns the position of a figure in a ring of several, relative to the middle of the ring.</summary>
    static Vector2 PlaceInRing(int index, int count) =>
        Vector2.Transform(new(kRingRadius, 0), Matrix3x2.CreateRotation(MathF.Tau * index / count));

    /// <summary>Measures the present scene, and then the same without drawing it. Nothing is drawn afterwards.</summary>
    static bool RunWithAndWithoutDrawing(Measure measure, string name, float? budget)
    {
        bool isGood = measure.Run(name, budget);
        App.Draws = false;
        bool isGoodWithoutDrawing = measure.Run("the same without drawing", kBudgetWithoutDrawing);
        return isGood && isGoodWithoutDrawing;
    }

    /// <summary>Starts a match, and lets a bot play for the local player once the opening is over.</summary>
    /// <param name="opening">Frames until the fighting begins.</param>
    void Enter(string eventId, int opening)
    {
        Play($"match {eventId}");
        for (int i = 0; i < opening; i++) Advance();
        Play("bot on");
    }

    /// <summary>Runs a command of drive mode to its end.</summary>
    void Play(string line)
    {
        var words = new DriveLine(line);
        var command = mCommands[words.Command];
        // The command runs step by step, and waits for the next frame after each step.
        foreach (var _ in command(words)) Advance();
    }

    /// <summary>Advances the game by a frame and then pauses briefly, because the server runs in real time.</summary>
    static void Advance()
    {
        App.Advance(1 / 60f);
        Thread.Sleep(10);
    }
}
