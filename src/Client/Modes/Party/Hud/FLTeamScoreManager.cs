using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The points of all squads, and the points that fly there.</summary>
public sealed class FLTeamScoreManager : Component
{
    const float kPunch = 0.3f, kSmall = 0.8f, kResizes = 0.5f, kFullAfter = 1, kSlides = 0.5f, kOutside = 100;

    [Field] Node mScoreBg = null!, m_scoreMultiplerInfoHolder = null!;
    [Field] List<FLTeamScore> listScore = [];
    [Field] Image m_scoreMultiplerIcon = null!;
    [Field] Label m_scoreMultiplerCount = null!, mFlying = null!;

    float mInitialHUDPos;

    public static FLTeamScoreManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        mInitialHUDPos = mScoreBg.Position.Y;
        mScoreBg.Active = mFlying.Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void InitScore()
    {
        if (!mScoreBg.Active) ShowOrHideScoreHUD(true);
        var squads = PartyRoom.Party?.SquadIds ?? [];
        foreach (var (i, widget) in listScore.Index())
        {
            widget.Node.Active = i < squads.Count && PartyRoom.SquadOf(squads[i]) is { } squad && squad.Players.Count + squad.LeftPlayers.Count > 0;
            if (widget.Node.Active) widget.Init(squads[i]);
        }
    }

    public void UpdateScore() => listScore.ForEach(widget => widget.UpdateScore());

    public void SetScoreMultiplierInfo()
    {
        int times = PartyRoom.Multiplier;
        m_scoreMultiplerInfoHolder.Active = times != 1;
        m_scoreMultiplerIcon.Sprite = DPGUIColorInfoHandler.GetMultiplierIcon(times);
        m_scoreMultiplerCount.Text = $"{times}x";
    }

    /// <summary>From somebody's head into his squad's pennant, which swings.</summary>
    public void ShowScoreFlyAnim(string squadId, Vector2 from, int score)
    {
        if (listScore.Find(widget => widget.TeamSquadId == squadId) is not { } widget || Camera.Main is not { } camera) return;
        widget.ShowScoreFlyAnimation(mFlying, camera.ToScreen(from), score, () =>
        {
            HighlightScore(widget);
            if (score > 0) QZ_SoundManager.Instance.PlayAudioClip("Points_Scored");
        });
    }

    static void HighlightScore(FLTeamScore teamHud) => teamHud.Node.Punch(new(kPunch), kPunch, 1, 0.2f);

    /// <summary>It hangs down from the upper edge.</summary>
    public void ShowOrHideScoreHUD(bool show)
    {
        float hidden = mInitialHUDPos + mScoreBg.Rect!.Size.Y + kOutside;
        mScoreBg.Active = true;
        if (show) mScoreBg.Position = mScoreBg.Position with { Y = hidden };
        mScoreBg.MoveTo(null, show ? mInitialHUDPos : hidden, kSlides).After(show ? kFullAfter : 0);
    }

    /// <summary>Small where the arena needs the room.</summary>
    public void ScaleUpOrDownScoreHUD(bool isLarge)
    {
        float size = isLarge ? 1 : kSmall;
        mScoreBg.ScaleTo(size, size, kResizes).After(isLarge ? kFullAfter : 0);
    }
}
