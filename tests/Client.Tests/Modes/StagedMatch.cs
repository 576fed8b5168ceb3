using Engine;
using Protocol.Rooms;
using Tarsel;
using Tarsel.Chat;
using VelMora.Core.Models;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Client.Tests;

/// <summary>Base class for tests that play a match. The test decides what the room does, and a <see cref="Journal"/> records each step.</summary>
public abstract class StagedMatch : IDisposable
{
    /// <summary>Seconds that pass after a step, unless the test says otherwise.</summary>
    const float kSettleTime = 0.9f;

    /// <summary>Seconds from the opening of the scene to the first step, so that repeated animations are always at the same point.</summary>
    const float kOpeningTime = 6;

    /// <summary>Length of a frame in seconds.</summary>
    const float kFrame = 0.01f;

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly SilentRoom mRoom;
    Journal? mJournal;

    protected StagedMatch()
    {
        // While this is set, each frame finishes all waiting jobs, so loaded content appears in the same frame however busy the machine is.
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

    /// <summary>Loads the heroes, which the shooter modes need.</summary>
    protected static void ReadHeroes()
    {
        Game.SkinManager = new SkinManager(PurchaseManager.Instance, dataTracker: null);
        Game.HeroManager = new HeroService(Game.SkinManager);
        Game.HeroManager.AddBuilder(new PlayerStatsBuilder(getMod: _ => null));
    }

    /// <summary>Loads the scene and begins to record.</summary>
    /// <param name="journal">Name of the recorded file; null if the test records nothing.</param>
    /// <param name="begin">Called when the scene is ready.</param>
    protected void Open(string scene, Func<bool> isReady, string? journal, Action? begin = null)
    {
        Load(scene, isReady, begin);
        if (journal is null) return;
        mJournal = new Journal(journal);
        mJournal.RecordStep("begins");
    }

    /// <summary>Loads the scene again, as for another match after the results.</summary>
    protected void Reopen(string scene, Func<bool> isReady)
    {
        Load(scene, isReady);
        mJournal!.RecordStep("plays again");
    }

    /// <summary>Loads the scene, and waits until it is ready and its opening animations have ended.</summary>
    protected void Load(string scene, Func<bool> isReady, Action? begin = null)
    {
        // The last test may have left the mouse anywhere.
        Hand.Move(new(1100, 700));
        Scenes.Load(scene);
        App.Advance(kFrame);
        double opened = Clock.AppNow;
        TestGame.Until(isReady);
        begin?.Invoke();
        // Half a frame is subtracted, so that a rounding error can't add another frame.
        while (Clock.AppNow < opened + kOpeningTime - kFrame / 2) App.Advance(kFrame);
        // Loading may use a different number of random values each time.
        App.RestartRandom();
    }

    /// <summary>Compares the recorded steps with the file. What happens afterwards isn't compared any more.</summary>
    protected void CloseJournal() => mJournal!.Close();

    /// <summary>
    /// Does one step of the test, lets time pass, and records what has changed. Fails if the local player is playing, but the camera doesn't show them.
    /// </summary>
    /// <param name="what">Name of the step in the recorded file.</param>
    protected void Step(string what, Action happens, float seconds = kSettleTime)
    {
        TestGame.CallInFrame(happens);
        App.Advance(seconds);
        mJournal!.RecordStep(what);
        Assert.False(Quorrels.PlayerFigures.IsMeOutOfView, $"After \"{what}\" the camera doesn't show the local player");
    }

    /// <summary>For each number, lets that many seconds pass and records what has changed.</summary>
    protected void RecordAfter(params float[] seconds)
    {
        foreach (float pause in seconds) Step($"{pause} s later", () => { }, pause);
    }

    protected void Press(params string[] keys)
    {
        foreach (string key in keys)
        {
            Step($"presses {key}", () =>
            {
                InputQueue.Post(new(InputKind.KeyDown, Text: key));
                App.Advance(0.1f);
                InputQueue.Post(new(InputKind.KeyUp, Text: key));
            });
        }
    }

    /// <summary>Presses each key and closes what it has opened.</summary>
    protected void PressAndClose(params string[] keys)
    {
        foreach (string key in keys)
        {
            Press(key);
            // Closes what keeps the player from walking, such as a mini game.
            for (int triesLeft = 2; triesLeft > 0 && Game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap; triesLeft--) Press("Escape");
            // Other screens, such as the settings, don't change the canvas mode and may still be open.
            if (UIManager.Instance.GetTopScreen() is not null) Press("Escape");
        }
    }

    /// <summary>Holds each key for a moment.</summary>
    protected void Hold(params string[] keys)
    {
        foreach (string key in keys)
        {
            Step($"holds {key}", () => InputQueue.Post(new(InputKind.KeyDown, Text: key)), seconds: 0.2f);
            InputQueue.Post(new(InputKind.KeyUp, Text: key));
            App.Advance(0.1f);
        }
    }

    /// <summary>Taps the nodes with these names or paths. The journal says if one is missing.</summary>
    protected void Tap(params string[] names)
    {
        foreach (string name in names)
        {
            var node = Quorrels.Elements.Find(name);
            Step(node is null ? $"finds no {name}" : $"taps {name}", () =>
            {
                if (node is not null) Hand.Tap(Quorrels.Elements.MiddleOf(node));
            });
        }
    }

    /// <summary>Taps the frontmost label with each of these texts. The journal says if one is missing.</summary>
    protected void TapOn(params string[] texts)
    {
        foreach (string text in texts)
        {
            var label = Quorrels.Elements.Visible().FindLast(node => node.Get<Label>()?.Text == text);
            Step(label is null ? $"reads nowhere {text}" : $"taps on {text}", () =>
            {
                if (label is not null) Hand.Tap(Quorrels.Elements.MiddleOf(label));
            });
        }
    }

    /// <summary>Opens the cameras, switches to the third and then to the second, and returns to the match.</summary>
    protected void LookThroughCameras()
    {
        Step("looks through the cameras", () => UIManager.Instance.QueuePush(ScreenId.CameraRoomPopupId));
        Press("3", "2", "Escape");
    }

    /// <summary>Lets the client receive a player's emote, as actor-component rooms send it.</summary>
    protected void SendEmote(string name) => Step($"{name} sulks", () => Game.AcsEventsSystem.OnRelayData(
        new AnimationData { Type = AnimationType.EMOTE, PlayerId = new(name), ReactionEmojiId = 3 }.ToSFS()));

    /// <summary>Everything on the screen that can't be read, pressed or seen properly, as JSON.</summary>
    protected static List<string> FindFaults()
    {
        List<Quorrels.Finding> findings = [];
        // Look adds to the findings while it is enumerated. With each item it asks for another frame.
        foreach (object? _ in Quorrels.FrameLook.Look(seconds: 0, findings)) App.Advance(kFrame);
        return findings.ConvertAll(finding => finding.ToJson().ToJsonString());
    }

    /// <summary>Publishes an event in the client, as after a message of the room.</summary>
    protected static void PublishEvent(CoreEvent coreEvent) => TestGame.CallInFrame(() => Game.PublishEvent(coreEvent));

    /// <summary>Creates timers of the room with these seconds left.</summary>
    protected static Dictionary<TimerType, Timer> TimersOf(params (TimerType Type, float Seconds)[] clocks) =>
        clocks.ToDictionary(clock => clock.Type, clock => TimerOf(clock.Type, clock.Seconds));

    /// <summary>Creates a timer of the room with these seconds left.</summary>
    protected static Timer TimerOf(TimerType type, float seconds) => new() { TimerType = type, TimeLeftInSec = seconds, TimeLeftStartInSec = seconds };
}
