using Engine;
using Protocol.Rooms;
using Tarsel;
using Tarsel.Chat;
using VelMora.Core.Models;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Client.Tests;

/// <summary>A match whose room does what the test says, and a player whose every step goes into a <see cref="Journal"/>.</summary>
public abstract class StagedMatch : IDisposable
{
    /// <summary>Until all that a step causes has come to rest.</summary>
    const float kSettles = 0.9f;

    /// <summary>From the opening of the scene to the first step, so that every beat in it falls on the same moments.</summary>
    const float kOpensFor = 6, kFrame = 0.01f;

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly SilentRoom mRoom;
    Journal? mJournal;

    protected StagedMatch()
    {
        // what is read and made comes in the same frame, however busy the machine is
        App.Pace = () => kFrame;
        LocalStorage.InitializeProvider();
        Game.GetMyProfile().OstraEngineId = "Mop";
        Game.configData = new GameConfigData();
        Game.PlayerPetManager = new PetManager(Game.configData.petConfigData);
        Game.PlayerEmoteManager = new EmoteManager(Game.configData.emoteConfigData);
        Api.EquippedItem emote = new() { Slot = "emote_0", ItemId = "IGE-002" };
        VLSDKManager.Instance.SDK.CurrPlayerGame = new VLPlayerGame { PlayerInventory = new() { Equipped = { emote } } };
        ChatManager.Init(new ChatEventManager());
        TestGame.Boot();
        mRoom = new SilentRoom(Game.SFS);
    }

    protected static GameManager Game => GameManager.GetInstance();

    public void Dispose()
    {
        VLSDKManager.Instance.SDK.CurrPlayerGame = null;
        mJournal?.Dispose();
        mRoom.Dispose();
        mGame.Dispose();
    }

    /// <summary>For the modes where one fights as a hero.</summary>
    protected static void ReadHeroes()
    {
        Game.SkinManager = new SkinManager(PurchaseManager.Instance, null);
        Game.HeroManager = new HeroService(Game.SkinManager);
        Game.HeroManager.AddBuilder(new PlayerStatsBuilder(_ => null));
    }

    protected void Open(string scene, Func<bool> isReady, string? journal, Action? begin = null)
    {
        Load(scene, isReady, begin);
        if (journal is null) return;
        mJournal = new Journal(journal);
        mJournal.Note("begins");
    }

    /// <summary>The player has had enough of the results.</summary>
    protected void Reopen(string scene, Func<bool> isReady)
    {
        Load(scene, isReady, null);
        mJournal!.Note("plays again");
    }

    protected void Load(string scene, Func<bool> isReady, Action? begin = null)
    {
        // wherever the last test has left the mouse
        Hand.Move(new(1100, 700));
        Scenes.Load(scene);
        App.Advance(kFrame);
        double opened = Clock.AppNow;
        TestGame.Until(isReady);
        begin?.Invoke();
        while (Clock.AppNow < opened + kOpensFor - kFrame / 2) App.Advance(kFrame);
        // however often chance was asked while all this was read
        App.RestartLuck();
    }

    protected void Close() => mJournal!.Close();

    protected void See(string what, Action happens, float seconds = kSettles)
    {
        TestGame.CallInFrame(happens);
        App.Advance(seconds);
        mJournal!.Note(what);
        Assert.False(Quorrels.People.AmILost, $"\"{what}\" leaves him with a picture in which he isn't");
    }

    protected void Pass(params float[] times)
    {
        foreach (float seconds in times) See($"{seconds} s later", () => { }, seconds);
    }

    protected void Press(params string[] keys)
    {
        foreach (string key in keys)
        {
            See($"presses {key}", () =>
            {
                InputQueue.Post(new(InputKind.KeyDown, Text: key));
                App.Advance(0.1f);
                InputQueue.Post(new(InputKind.KeyUp, Text: key));
            });
        }
    }

    /// <summary>Keys that may open something, which is shut before the next.</summary>
    protected void Try(params string[] keys)
    {
        foreach (string key in keys)
        {
            Press(key);
            for (int left = 2; left > 0 && Game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap; left--) Press("Escape");
            if (UIManager.Instance.GetScreen(0) is not null) Press("Escape");
        }
    }

    /// <summary>For those that do something as long as they are down.</summary>
    protected void Hold(params string[] keys)
    {
        foreach (string key in keys)
        {
            See($"holds {key}", () => InputQueue.Post(new(InputKind.KeyDown, Text: key)), 0.2f);
            InputQueue.Post(new(InputKind.KeyUp, Text: key));
            App.Advance(0.1f);
        }
    }

    protected void Tap(params string[] names)
    {
        foreach (string name in names)
        {
            var node = Quorrels.Elements.Find(name);
            See(node is null ? $"finds no {name}" : $"taps {name}", () =>
            {
                if (node is not null) Hand.Tap(Quorrels.Elements.MiddleOf(node));
            });
        }
    }

    /// <summary>On its words.</summary>
    protected void TapOn(params string[] texts)
    {
        foreach (string text in texts)
        {
            var words = Quorrels.Elements.Visible().FindLast(node => node.Get<Label>()?.Text == text);
            See(words is null ? $"reads nowhere {text}" : $"taps on {text}", () =>
            {
                if (words is not null) Hand.Tap(Quorrels.Elements.MiddleOf(words));
            });
        }
    }

    /// <summary>From one to the next, and back to the match.</summary>
    protected void LookThroughCameras()
    {
        See("looks through the cameras", () => UIManager.Instance.QueuePush(ScreenId.CameraRoomPopupId));
        Press("3", "2", "Escape");
    }

    /// <summary>As rooms of squads pass it on.</summary>
    protected void Sulk(string name) => See($"{name} sulks", () => Game.AcsEventsSystem.OnRelayData(
        new AnimationData { Type = AnimationType.EMOTE, PlayerId = new(name), ReactionEmojiId = 3 }.ToSFS()));

    /// <summary>What he can't read, press or see as he should.</summary>
    protected static List<string> Look()
    {
        List<Quorrels.Finding> findings = [];
        foreach (object? _ in Quorrels.FrameLook.Look(0, findings)) App.Advance(kFrame);
        return findings.ConvertAll(finding => finding.ToJson().ToJsonString());
    }

    protected static void Tell(CoreEvent news) => TestGame.CallInFrame(() => Game.PublishEvent(news));

    protected static Dictionary<TimerType, Timer> Clocks(params (TimerType Type, float Seconds)[] clocks) =>
        clocks.ToDictionary(clock => clock.Type,
            clock => new Timer { TimerType = clock.Type, TimeLeftInSec = clock.Seconds, TimeLeftStartInSec = clock.Seconds });
}
