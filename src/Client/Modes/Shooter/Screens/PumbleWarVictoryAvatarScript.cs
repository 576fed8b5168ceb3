using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A player on a podium after the match, with their results.</summary>
public sealed class PumbleWarVictoryAvatarScript : Component
{
    const float kCountTime = 1.2f, kPopTime = 0.5f, kArrowDelay = 0.3f, kPoseDelay = 2, kExtraLoserDelay = 1.1f, kDropHeight = 900;
    const float kSecondLineHeight = 36, kNameShift = 8;
    const float kPixelsPerUnit = 100, kLagFactor = 6, kKillsTextSize = 44;

    /// <summary>Offset that moves the level from the left end of the plate to the middle, below the name.</summary>
    static readonly Vector2 sLevelShift = new(98, 2);

    [Field] Skeleton mFigure = null!;
    [Field] Image mDrum = null!;
    [Field] Sprite mBlueDrum = null!;
    [Field] Sprite mRedDrum = null!;
    [Field] Image mGoldenDrum = null!;
    [Field] Label playerName = null!;
    [Field] Panel mPlate = null!;
    [Field] PlayerLevelWidget mLevel = null!;
    [Field] Node rtScoreBg = null!;
    /// <summary>The large number on the podium: the score, or the kills in a solo battle royale.</summary>
    [Field] Label txtKillCount = null!;
    [Field] Node rtKillBg = null!;
    /// <summary>Number of kills in a team match.</summary>
    [Field] Label txtDeathCount = null!;
    [Field] Label txtAssistCount = null!;
    [Field] Node mKill = null!;
    [Field] Label txtKill = null!;
    [Field] Node mAssist = null!;
    [Field] Label txtAssist = null!;
    [Field] Label playerRank = null!;
    [Field] Node MeRingBg = null!;
    /// <summary>Contains the arrow and the badge above the player's head.</summary>
    [Field] Node mOverhead = null!;
    [Field] float mHatRoom;
    [Field] Node MeArrow = null!;
    /// <summary>Badge of the best player in a team match.</summary>
    [Field] FadeGroup mCGPlayerMVPBg = null!;
    /// <summary>Badge of the best player in a squad battle royale.</summary>
    [Field] FadeGroup mMvp = null!;
    [Field] List<Label> mWhyBest = [];
    [Field] Node emoteHolder = null!;
    [Field] Node mSquadEmoteHolder = null!;
    [Field] List<Node> mSquadEmotes = [];

    Actor actor = null!;
    float fProgressBarHeight, mLag;
    bool SquadBREmote;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True if this is the best player of the match. The server may report that after the screen has opened.</summary>
    bool IsBest => (Game.GameData.State.GetActorPlayer(actor.Id) ?? actor).GetPlayerMVP() is { isMVP: true };

    /// <summary>Shows a player and their results.</summary>
    /// <param name="showMyPlayer">Whether the local player is marked. Counts only in team matches.</param>
    /// <param name="rank">Rank in a battle royale; -1 for none. Team matches show none.</param>
    /// <param name="isShowRank">Whether a squad battle royale shows the rank. A solo one does if there is a rank.</param>
    /// <param name="isSquadBREmote">Whether the player shows an emote after a squad battle royale if they are the best of the match.</param>
    public void SetAvatar(Actor actor, bool isWinner, bool showMyPlayer, int rank, bool showScore, bool isBattleRoyale, bool isShowRank, bool isSquadBREmote)
    {
        this.actor = actor;
        SquadBREmote = isSquadBREmote;
        mKill.Active = mAssist.Active = false;
        fProgressBarHeight = PlayerPresentation.ConfigOf(actor)?.ProgressBarHeight ?? 0;
        PlayerPresentation.Name(playerName, actor);
        mLevel.SetStarInfo(PlayerPresentation.LevelOf(actor));
        if (isBattleRoyale) ShowRoyaleCard(rank, isShowRank);
        else ShowTeamCard(isMine: showMyPlayer && PlayerPresentation.IsMine(actor), showScore);
        bool hasSecondLine = txtAssistCount.Node.Active || mKill.Active || mAssist.Active;
        if (!hasSecondLine) LeaveOneLine();
        PlayerPresentation.Dress(mFigure, actor, "idle", loop: true);
        PlaceOverhead();
        Run(VictoryAndDefaetAnim(isWinner));
    }

    /// <summary>Shortens the plate to one line, and moves the level below the name.</summary>
    void LeaveOneLine()
    {
        mPlate.Rect.Position += new Vector2(0, kSecondLineHeight);
        mPlate.Rect.Size -= new Vector2(0, kSecondLineHeight);
        playerName.Rect.Position -= new Vector2(0, kNameShift);
        mLevel.Node.Position += sLevelShift;
    }

    public void Face(bool right, bool isBlue)
    {
        mFigure.ScaleX = right ? -1 : 1;
        mDrum.Sprite = isBlue ? mBlueDrum : mRedDrum;
    }

    /// <summary>Lets the player drop onto the podium. A player who drops later also poses later, so that not all move at once.</summary>
    public void DropOntoPodium(float delay)
    {
        mLag = delay * kLagFactor;
        float endY = mFigure.Rect.Position.Y;
        mFigure.Rect.Position += new Vector2(0, kDropHeight);
        mFigure.Rect.SlideTo(x: null, endY, 0.45f).With(Ease.OutBounce).After(delay);
    }

    /// <summary>Crowns the player if they are the best of the match.</summary>
    public void ShowMVP() => Crown(mCGPlayerMVPBg);

    public void ShowPlayerEmote() => emoteHolder.ScaleTo(1, 1, kPopTime).With(Ease.OutBack).After(kPopTime);

    protected override void OnCreated() => mCGPlayerMVPBg.Alpha = mMvp.Alpha = 0;

    /// <summary>Places the arrow and the badge as high as the health bar is in a match, plus space for a hat.</summary>
    void PlaceOverhead()
    {
        if (mFigure.Data is not { Height: > 0 } data) return;
        float barHeightInPixels = fProgressBarHeight * kPixelsPerUnit;
        // The figure's drawing is scaled to the height that it has on the podium.
        float barHeight = barHeightInPixels * mFigure.Height / data.Height;
        mOverhead.Rect!.Position = new(0, barHeight + mHatRoom);
    }

    void ShowTeamCard(bool isMine, bool showScore)
    {
        var stats = actor.GetPlayerStats();
        int assists = stats?.totalAssist ?? 0;
        CountUp(actor.GetScore());
        txtAssistCount.Node.Active = assists != 0;
        string unit = assists == 1 ? QZ_UI_Screen_Strings.ASSIST : QZ_UI_Screen_Strings.ASSISTS;
        txtAssistCount.Text = $"{assists} {unit}";
        // Despite its name, this label shows the kills.
        txtDeathCount.Text = $"{stats?.totalKill ?? 0}";
        rtKillBg.Active = true;
        rtScoreBg.Active = showScore;
        MeRingBg.Active = isMine;
        if (isMine) Schedule(() => MeArrow.Active = true, kArrowDelay);
    }

    void ShowRoyaleCard(int rank, bool isShowRank)
    {
        bool squads = Game.IsSquadBRGameMode();
        int kills = actor.GetPlayerStats()?.totalKill ?? 0;
        int assists = actor.GetPlayerStats()?.totalAssist ?? 0;
        playerRank.Text = $"#{rank}";
        bool hasRank = rank > 0;
        playerRank.Node.Active = squads ? isShowRank : hasRank;
        emoteHolder.Active = !squads;
        if (!squads)
        {
            txtKillCount.Size = kKillsTextSize;
            string unit = kills == 1 ? QZ_UI_Screen_Strings.KILL : QZ_UI_Screen_Strings.KILLS;
            txtKillCount.Text = $"{kills} {unit}";
            return;
        }
        CountUp(actor.GetScore());
        mKill.Active = kills > 0;
        txtKill.Text = $"{kills}";
        mAssist.Active = assists > 0;
        txtAssist.Text = $"{assists}";
        if (SquadBREmote) ShowSquadEmote();
        Schedule(() => Crown(mMvp), kPopTime);
    }

    void ShowSquadEmote()
    {
        // The first emote is twice as likely as each of the others.
        int emote = App.Random.Next(mSquadEmotes.Count + 1) % mSquadEmotes.Count;
        mSquadEmotes[emote].Active = true;
        if (IsBest) mSquadEmoteHolder.ScaleTo(1, 1, kPopTime).With(Ease.OutBack).After(kPopTime);
    }

    void Crown(FadeGroup badge)
    {
        if (!IsBest) return;
        foreach (var why in mWhyBest) why.Text = BestPlayer.WhyBest(Game.GameData.State.GetActorPlayer(actor.Id) ?? actor);
        mGoldenDrum.Node.Active = true;
        // The badge takes the place of the arrow.
        MeArrow.Scale = Vector2.Zero;
        badge.Node.Scale = new(2, 2);
        badge.FadeTo(1, kPopTime).With(Ease.OutBack);
        badge.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
    }

    IEnumerator VictoryAndDefaetAnim(bool isWinner)
    {
        yield return Wait.Seconds(kPoseDelay);
        // Read only now, since DropOntoPodium sets the lag after this routine has started.
        float lag = mLag;
        // The losers pose after the winners, and at shorter intervals.
        yield return Wait.Seconds(isWinner ? lag : kExtraLoserDelay + lag / 2);
        mFigure.Play(track: 0, isWinner ? "victory" : "lose", loop: false);
        mFigure.Queue(track: 0, isWinner ? "idle_victory" : "coin_sulk", loop: true);
    }

    void CountUp(int score)
    {
        txtKillCount.Text = "0";
        Tween.Value(this, 0, score, kCountTime, value => txtKillCount.Text = $"{MathF.Round(value)}").After(0.4f);
    }
}
