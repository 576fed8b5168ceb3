using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>How the match ended for me: the weather, the title, my rank and trophies, and my hero on his drum.</summary>
public sealed class ResultStage : Component
{
    const int kLongestName = 14;
    const float kMateScale = 0.65f, kMatePitch = 160, kMateDrop = 90, kOverMates = 350, kTitleHeight = 110;

    /// <summary>The highest hat, as a share of the way from feet to crown.</summary>
    const float kTallest = 1.45f;

    [Field] VictoryTextScript victoryTextScript = null!;
    [Field] Image imgBg = null!;
    [Field] Node mRain = null!;
    [Field] Node mConfetti = null!;
    [Field] Node mRankRibbon = null!;
    [Field] Label normalRankText = null!;
    [Field] Node mTrophies = null!;
    [Field] Image mTrophyIcon = null!;
    [Field] Label trophyCount = null!;
    [Field] Skeleton mPlayerSpine = null!;
    [Field] Node mSpectatorSpine = null!;
    [Field] Image mDrum = null!;
    [Field] Label mDrumText = null!;
    [Field] Label mPlayerName = null!;
    [Field] PlayerLevelWidget playerLevelWidget = null!;

    Actor? actor;

    /// <summary>How we stand there once the first feelings are over.</summary>
    string mMood = "idle";

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool IsRoyale => Game.Mode == GameMode.BATTLE_ROYALE;

    /// <summary>Answers whether I have won.</summary>
    public bool Show(Actor? me, GAME_END result)
    {
        actor = me;
        bool watched = actor.IsSpectator();
        int rank = IsRoyale ? GetSquadRank() : 0;
        bool didWin = !watched && (IsRoyale ? rank == 1 : result == GAME_END.WIN),
            isSad = !watched && !didWin && result == GAME_END.LOST;
        imgBg.Sprite = Content.Get<Sprite>(isSad ? "results_stage_lose" : "results_stage");
        (mRain.Active, mConfetti.Active) = (isSad, !isSad && !watched);
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(actor.Avatar()?.DisplayName ?? "", kLongestName));
        mDrum.Sprite = Content.Get<Sprite>(!IsRoyale && !watched && actor.PlayerIds()?.SquadId == Ids.SQUADR && !Game.isSwitchTeamColor
            ? "podium_iconic"
            : "podium_rare");
        mSpectatorSpine.Active = watched;
        mPlayerSpine.Node.Active = playerLevelWidget.Node.Active = victoryTextScript.Node.Active = !watched;
        mRankRibbon.Active = IsRoyale || watched;
        if (!watched) SetScreenHdrText(didWin ? GAME_END.WIN : result);
        if (!victoryTextScript.Node.Active) mRankRibbon.Rect!.Position += new Vector2(0, kTitleHeight);
        if (isSad) mMood = "coin_sulk";
        if (watched) normalRankText.Text = YOU_ARE_SPECTATOR;
        else InitPlayerAvatar(rank, isSad ? "lose" : "victory");
        return didWin;
    }

    public void ShowTrophies(int trophies)
    {
        if (trophies == 0 || mTrophies.Active) return;
        mTrophyIcon.Sprite = Content.Get<Sprite>(trophies > 0 ? "trophy" : "trophy_lost");
        trophyCount.Text = trophies > 0 ? $"+{trophies}" : $"{trophies}";
        trophyCount.Color = Util.GetColor(trophies > 0 ? "FFE58A" : "FF8FB0");
        (mTrophies.Active, mTrophies.Scale) = (true, Vector2.Zero);
        mTrophies.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
    }

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;

    void InitPlayerAvatar(int rank, string clip)
    {
        FitUnder(IsRoyale ? mRankRibbon : victoryTextScript.Node);
        if (IsRoyale) SetRankText(rank);
        if (Game.IsSquadBRGameMode()) InitSquadBRPlayerAvatar(clip);
        Pose(mPlayerSpine, actor, clip);
        int kills = actor.GetPlayerStats()?.totalKill ?? 0;
        mDrumText.Text = $"{kills} {(kills == 1 ? KILL : KILLS)}";
        playerLevelWidget.SetStarInfo(HeroCast.LevelOf(actor));
    }

    void FitUnder(Node heading)
    {
        // not by its box: the heading is still on its way in, much larger than it will be
        float ceiling = Screen.Size.Y + heading.Rect!.Position.Y - heading.Rect.Size.Y;
        var figure = mPlayerSpine.Rect.Box;
        mPlayerSpine.Node.Scale = new(Math.Min(1, (ceiling - figure.Y) / (figure.Height * kTallest)));
    }

    /// <summary>In a royale nobody is told that he lost: he has his rank.</summary>
    void SetScreenHdrText(GAME_END result)
    {
        victoryTextScript.Node.Active = result == GAME_END.WIN || (!IsRoyale && result != GAME_END.NONE);
        if (victoryTextScript.Node.Active) victoryTextScript.SetHeaderText(result);
    }

    int GetSquadRank()
    {
        string? squad = actor.PlayerIds()?.SquadId;
        int place = Room.GetWinnerComp()?.Winners.FindIndex(id => id == actor?.Id.Text || id == squad) ?? -1;
        return place >= 0 ? place + 1 : Room.GetSquadRank(squad);
    }

    void SetRankText(int rank)
    {
        normalRankText.Text =
            $"{ScriptLocalization.Get(Game.IsSquadBRGameMode() ? "YOUR SQUAD RANKED #" : "YOU RANKED #")}<color=#FFE14D><size=52>{rank}</size></color>";
        mRankRibbon.Scale = new(1.6f, 1.6f);
        mRankRibbon.ScaleTo(1, 1, 0.2f).After(0.3f).With(Ease.OutBack);
    }

    /// <summary>My mates stand behind the drum, left and right in turn.</summary>
    void InitSquadBRPlayerAvatar(string clip)
    {
        var mates = Room.Players().FindAll(player => player.Id != actor?.Id && player.PlayerIds()?.SquadId == actor.PlayerIds()?.SquadId);
        for (int i = 0; i < mates.Count; i++)
        {
            var mate = mPlayerSpine.Node.Copy();
            mate.Index = 0;
            mate.Scale *= kMateScale;
            mate.Rect!.Position += new Vector2((i % 2 == 0 ? -1 : 1) * kMatePitch * (i / 2 + 1), -kMateDrop);
            Pose(mate.Get<Skeleton>()!, mates[i], clip);
        }
        // under a title we all are smaller, and so is the room above their hats
        if (mates.Count > 0) mTrophies.Rect!.Position += new Vector2(0, kOverMates * mPlayerSpine.Node.Scale.Y);
    }

    void Pose(Skeleton figure, Actor? player, string clip)
    {
        HeroCast.Dress(figure, player, clip, false);
        figure.Queue(0, mMood, true);
    }

    void OnPlayerAvatarChanged()
    {
        if (actor.IsSpectator() || Game.CurrentHero is not { } hero) return;
        AvatarManager.Instance.SetHeroSkin(hero, mPlayerSpine, null);
        mPlayerSpine.Play(0, mMood, true);
        playerLevelWidget.SetStarInfo(hero.Configuration.Level);
    }
}
