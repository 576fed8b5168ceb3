using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>One player on the stage after the match, on a drum with his numbers.</summary>
public sealed class PumbleWarVictoryAvatarScript : Component
{
    const float kCountsUp = 1.2f, kPops = 0.5f, kWinsAfter = 2, kLosesAfter = 3.1f;

    [Field] Skeleton mFigure = null!;
    [Field] Image mDrum = null!;
    [Field] Label playerName = null!;
    [Field] PlayerLevelWidget mLevel = null!;
    /// <summary>The large number on the drum.</summary>
    [Field] Label txtKillCount = null!;
    [Field] Node rtKillBg = null!;
    /// <summary>Beside the sign of knock-outs.</summary>
    [Field] Label txtDeathCount = null!;
    [Field] Label txtAssistCount = null!;
    [Field] Label playerRank = null!;
    [Field] Node MeRingBg = null!;
    [Field] Node MeArrow = null!;
    [Field] Node mMvp = null!;
    [Field] Image emoteHolder = null!;
    [Field] List<Sprite> mEmotes = [];

    Actor actor = null!;

    static GameManager Game => GameManager.GetInstance();

    public void SetAvatar(Actor actor, bool isWinner, bool showMyPlayer, int rank, bool showScore, bool isBattleRoyale, bool isShowRank)
    {
        this.actor = actor;
        bool solo = isBattleRoyale && !Game.IsSquadBRGameMode(), mine = showMyPlayer && HeroCast.IsMine(actor);
        int kills = actor.GetPlayerStats()?.totalKill ?? 0, assists = solo ? 0 : actor.GetPlayerStats()?.totalAssist ?? 0;
        HeroCast.Name(playerName, actor);
        mLevel.SetStarInfo(HeroCast.LevelOf(actor));
        rtKillBg.Active = !solo && (kills > 0 || !isBattleRoyale);
        txtDeathCount.Text = $"{kills}";
        txtAssistCount.Text = assists > 0 ? $"{assists} {(assists == 1 ? QZ_UI_Screen_Strings.ASSIST : QZ_UI_Screen_Strings.ASSISTS)}" : "";
        if (assists == 0) playerName.Rect.Position -= new Vector2(0, 14);
        if (!rtKillBg.Active) (txtKillCount.Rect.Position, txtKillCount.Rect.Size) = (txtKillCount.Rect.Position with { X = 0 }, txtKillCount.Rect.Size with { X = 230 });
        playerRank.Text = isShowRank && rank > 0 ? $"#{rank}" : "";
        if (solo) txtKillCount.Text = $"{kills} {(kills == 1 ? QZ_UI_Screen_Strings.KILL : QZ_UI_Screen_Strings.KILLS)}";
        else if (showScore || isBattleRoyale) CountUp(actor.GetScore());
        MeRingBg.Active = mine;
        if (mine) Schedule(() => MeArrow.Active = !mMvp.Active, 0.3f);
        // above a champion's head hangs the ribbon
        if (isBattleRoyale) mMvp.Rect!.Position = playerRank.Rect.Position;
        if (isBattleRoyale && !solo) Schedule(ShowMVP, kPops);
        HeroCast.Dress(mFigure, actor, "idle", true);
        Schedule(() => VictoryAndDefaetAnim(isWinner), isBattleRoyale ? kPops : isWinner ? kWinsAfter : kLosesAfter);
    }

    public void Face(bool right, bool isBlue)
    {
        mFigure.ScaleX = right ? -1 : 1;
        mDrum.Sprite = Content.Get<Sprite>(isBlue ? "podium_rare" : "podium_iconic");
    }

    /// <summary>He drops onto his drum.</summary>
    public void HopOn(float delay)
    {
        float stands = mFigure.Rect.Position.Y;
        mFigure.Rect.Position += new Vector2(0, 900);
        mFigure.Rect.SlideTo(null, stands, 0.45f).With(Ease.OutBounce).After(delay);
    }

    public void ShowMVP()
    {
        if ((Game.GameData.State.FindOne(Types.PLAYER, actor.Id) ?? actor).GetPlayerMVP() is not { isMVP: true }) return;
        mDrum.Sprite = Content.Get<Sprite>("podium_legendary");
        (mMvp.Active, MeArrow.Active, mMvp.Scale) = (true, false, new(2, 2));
        mMvp.ScaleTo(1, 1, kPops).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayAudioClip("Crown_Lands");
    }

    public void ShowPlayerEmote()
    {
        emoteHolder.Sprite = mEmotes[App.Random.Next(mEmotes.Count)];
        emoteHolder.Node.ScaleTo(1, 1, kPops).With(Ease.OutBack).After(kPops);
    }

    void VictoryAndDefaetAnim(bool isWinner)
    {
        mFigure.Play(0, isWinner ? "victory" : "lose", false);
        mFigure.Queue(0, isWinner ? "idle_victory" : "idle", true);
    }

    void CountUp(int score)
    {
        txtKillCount.Text = "0";
        Tween.Value(this, 0, score, kCountsUp, value => txtKillCount.Text = $"{MathF.Round(value)}").After(0.4f);
    }
}
