using Protocol.Rooms;

namespace Client;

/// <summary>During a round on the island: how many of each squad are through, of those that it takes.</summary>
public sealed class TeamProgressHUD : Component
{
    const float kEvery = 0.55f, kSlide = 0.5f, kAway = -420, kBelowBoards = 294;
    static readonly Color sPumbleNornal = Color.Parse("#13342F")!.Value, sPumbleDone = Color.Parse("#62D464")!.Value;
    static readonly Color sGuardNornal = Color.Parse("#4A0A23")!.Value, sGuardDone = Color.Parse("#E74081")!.Value;

    [Field] Node m_Container = null!;
    [Field] Label txtPumbleCount = null!, txtGuardCount = null!;
    [Field] List<Image> listPumblesTask = [], listGuardsTask = [];

    Vector2 mStands;
    float fTime, mHigh;
    bool bShowInScreen;

    static Game? Room => GameManager.GetInstance().GameData.Game;
    static int Needed => IslandQuestions.SquadWinsNeededCount(Room!.CurrentSquidGame);

    /// <summary>Where all pull together, or the first decides, there is nothing to count.</summary>
    static bool IsCounted => Room is { GameStatus: GameStatus.IN_PROGRESS or GameStatus.IN_PROGRESS_CUTSCENE }
        && SquidQuestions.Now is { IsCounted: true };

    protected override void OnCreated()
    {
        mStands = m_Container.Rect!.Position;
        mHigh = mStands.Y;
        m_Container.Rect.Position = m_Container.Rect.Position with { X = kAway };
    }

    protected override void OnFrame()
    {
        if ((fTime -= Clock.Delta) > 0) return;
        fTime = kEvery;
        UpdateBar();
    }

    void UpdateBar()
    {
        if (IsCounted)
        {
            UpdateteamProgress();
            UpdateteamProgressInBox();
        }
        // The marbles have boards of their own up there, so high above the middle.
        float high = SquidRound.Current is { HasOwnClock: true } ? kBelowBoards - Screen.Size.Y / 2 : mStands.Y;
        if (IsCounted == bShowInScreen && high == mHigh) return;
        (bShowInScreen, mHigh) = (IsCounted, high);
        m_Container.Rect!.SlideTo(bShowInScreen ? mStands.X : kAway, high, kSlide);
    }

    void UpdateteamProgress()
    {
        txtPumbleCount.Text = $"{Math.Min(CountOf(PlayerRole.PUMBLE), Needed)}/{Needed}";
        txtGuardCount.Text = $"{Math.Min(CountOf(PlayerRole.DEVIL), Needed)}/{Needed}";
    }

    void UpdateteamProgressInBox()
    {
        Show(CountOf(PlayerRole.PUMBLE), listPumblesTask, sPumbleNornal, sPumbleDone);
        Show(CountOf(PlayerRole.DEVIL), listGuardsTask, sGuardNornal, sGuardDone);
    }

    static int CountOf(PlayerRole squad) => IslandQuestions.GetSquadPlayerListFor(squad).Count(SquidRound.IsThrough);

    static void Show(int through, List<Image> boxes, Color normal, Color done)
    {
        foreach (var (index, box) in boxes.Index())
        {
            box.Node.Active = index < Needed;
            box.Color = index < through ? done : normal;
        }
    }
}
