using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel;
using Tarsel.Analytics;

namespace Client;

/// <summary>The curtain before a match. Its timeline shuts it, waits at a mark until everybody is ready, and opens it.</summary>
public abstract class RevealScreen : PopUp, IRevealScreen
{
    const float kCloses = 3, kTabletScale = 0.9f, kDealt = 0.06f, kDrop = 60, kBurstLands = 0.98f;

    [Field] protected Animator mTimeline = null!;
    [Field] Node mRRScreenContainer = null!;
    /// <summary>What moves while it waits.</summary>
    [Field] List<Node> Loop_Flare_Animaation = [];
    [Field] Node mSpectatingBg = null!;
    [Field] Label txtYouAreSpectating = null!;
    [Field] protected Label txtTeamBattle = null!;
    [Field] protected Label txtObjective = null!;
    [Field] Label txtStart = null!;

    bool mReleased;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    public override void OnPush(Data data)
    {
        if (Tarsel.Util.IsiPadDevice()) mRRScreenContainer.Scale *= kTabletScale;
        PushFinished();
        txtStart.Text = QZ_UI_Screen_Strings.START;
        txtYouAreSpectating.Text = QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME;
        mSpectatingBg.Active = Room.MyPlayer().IsSpectator();
        ShowFlares(false);
        Fill();
    }

    public override void OnPop() => PopFinished();

    public bool IsTimelinePaused() => mTimeline.Paused;

    /// <summary>Called by the timeline's mark.</summary>
    public void PauseTimeLine()
    {
        if (mReleased) return;
        mTimeline.Paused = true;
        ShowFlares(true);
        Tidy();
    }

    public void ResumeTimeLine()
    {
        if (!mTimeline.Paused) Tidy();
        (mReleased, mTimeline.Paused) = (true, false);
        ShowFlares(false);
        Schedule(ClosedMySelf, kCloses);
    }

    /// <summary>The match is built and nobody moves yet. Else all that was made for it would be sorted in the middle of the fight.</summary>
    static void Tidy() => App.Tidy();

    public void ClosedMySelf()
    {
        Unschedule(ClosedMySelf);
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>However it goes away, I am on the map now.</summary>
    protected override void OnDestroyed()
    {
        Renderer.Leave();
        if (!mReleased) return;
        GameAnalyticsEventTracker.Instance.LogFTUEMatchFlow("spawn");
        App.Settle();
    }

    protected abstract void Fill();

    /// <summary>The match is called what the card that started it was called.</summary>
    /// <param name="unnamed">For a room that no card has opened.</param>
    protected static string NameOfMatch(string unnamed) =>
        GameEventManager.GetInstance()?.GetEventDetails(Room.GeneralSettings()?.eventId)?.eventEntry is { } entry
            ? ScriptLocalization.Get(entry.Title).ToUpperInvariant() : unnamed;

    /// <summary>Lets a card drop into its place when its turn has come; it jumps when the burst slams on.</summary>
    protected static void Deal(Node card, int order)
    {
        var (face, fade) = (card.Children[0].Rect!, card.Get<FadeGroup>()!);
        (face.Position, fade.Alpha) = (new(0, kDrop), 0);
        face.SlideTo(null, 0, 0.3f).With(Ease.OutBack).After(0.35f + kDealt * order);
        fade.FadeTo(1, 0.1f).After(0.35f + kDealt * order);
        card.Children[0].Punch(new(0, 0.03f), 0.3f, 3).After(kBurstLands);
    }

    /// <summary>A copy of a word grows out of it and fades.</summary>
    protected static void Echo(Label copy)
    {
        copy.Node.ScaleTo(2.2f, 2.2f, 0.5f).After(kBurstLands);
        copy.FadeTo(0, 0.5f).After(kBurstLands);
    }

    /// <summary>Called by the timeline's marks.</summary>
    public void Sound(string name) => QZ_SoundManager.Instance.PlayAudioClip(name);

    void ShowFlares(bool shown)
    {
        foreach (var flare in Loop_Flare_Animaation) flare.Active = shown;
    }
}
