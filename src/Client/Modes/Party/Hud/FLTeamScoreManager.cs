using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the scores of all squads and the multiplier of the game, and lets new points fly to the scores.</summary>
public sealed class FLTeamScoreManager : Component
{
    const float kPunchScale = 0.3f, kPunchTime = 0.3f, kSmallScale = 0.8f, kResizeTime = 0.5f, kShowDelay = 1, kSlideTime = 0.5f, kOffscreenMargin = 100;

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
        // The scores slide in only once. They stay active even after they have slid out at the end of the match.
        bool isFirstTime = !mScoreBg.Active;
        if (isFirstTime) ShowOrHideScoreHUD(show: true);
        var squads = PartyRoom.Party?.SquadIds ?? [];
        foreach (var (i, widget) in listScore.Index())
        {
            var squad = i < squads.Count ? PartyRoom.SquadOf(squads[i]) : null;
            bool hasPlayers = squad is not null && squad.Players.Count + squad.LeftPlayers.Count > 0;
            widget.Node.Active = hasPlayers;
            if (hasPlayers) widget.Init(squads[i]);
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

    /// <summary>Lets points fly from a world position to the score of a squad, which then pulses.</summary>
    public void ShowScoreFlyAnim(string squadId, Vector2 from, int score)
    {
        if (listScore.Find(widget => widget.TeamSquadId == squadId) is not { } widget || Camera.Main is not { } camera) return;
        widget.ShowScoreFlyAnimation(mFlying, camera.ToScreen(from), score, () =>
        {
            HighlightScore(widget);
            if (score > 0) QZ_SoundManager.Instance.PlayAudioClip("Points_Scored");
        });
    }

    static void HighlightScore(FLTeamScore teamHud) => teamHud.Node.Punch(new(kPunchScale), kPunchTime, swings: 1, elasticity: 0.2f);

    /// <summary>Slides the scores in from the upper edge of the screen, or out again.</summary>
    public void ShowOrHideScoreHUD(bool show)
    {
        float hiddenY = mInitialHUDPos + mScoreBg.Rect!.Size.Y + kOffscreenMargin;
        mScoreBg.Active = true;
        if (!show)
        {
            mScoreBg.MoveTo(x: null, hiddenY, kSlideTime);
            return;
        }
        mScoreBg.Position = mScoreBg.Position with { Y = hiddenY };
        mScoreBg.MoveTo(x: null, mInitialHUDPos, kSlideTime).After(kShowDelay);
    }

    /// <summary>Shows the scores in full size, or smaller where the arena needs the space.</summary>
    public void ScaleUpOrDownScoreHUD(bool isLarge)
    {
        float size = isLarge ? 1 : kSmallScale;
        mScoreBg.ScaleTo(size, size, kResizeTime).After(isLarge ? kShowDelay : 0);
    }
}
