using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows how the match ended for the local player: title, rank and trophies, and their hero on a podium.</summary>
public sealed class ResultStage : Component
{
    const int kLongestName = 14;
    const float kMateScale = 0.65f, kMateSpacing = 160, kMateDrop = 90, kTrophiesOffset = 350, kTitleHeight = 110;

    /// <summary>Height of a hero with the highest hat, relative to a hero without one.</summary>
    const float kRelativeHeightWithHat = 1.45f;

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

    /// <summary>Animation that the heroes repeat after they have shown their joy or disappointment.</summary>
    string mLoopAnimation = "idle";

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool IsRoyale => Game.Mode == GameMode.BATTLE_ROYALE;

    /// <summary>True if the outcome that is shown is a victory of the local player. In a battle royale, their rank decides.</summary>
    public bool DidPlayerWin { get; private set; }

    /// <summary>Shows the outcome, and finds out whether the player has won.</summary>
    public void Show(Actor? me, GAME_END result)
    {
        actor = me;
        mPlayerName.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(actor.Avatar()?.DisplayName ?? "", kLongestName));
        if (actor.IsSpectator())
        {
            ShowSpectator();
            return;
        }
        int rank = IsRoyale ? GetSquadRank() : 0;
        DidPlayerWin = IsRoyale ? rank == 1 : result == GAME_END.WIN;
        bool hasLost = !DidPlayerWin && result == GAME_END.LOST;
        imgBg.Sprite = Content.Get<Sprite>(hasLost ? "results_stage_lose" : "results_stage");
        mRain.Active = hasLost;
        mConfetti.Active = !hasLost;
        // If the colours are swapped, players of the red squad see their own side in blue.
        bool isShownRed = actor.PlayerIds()?.SquadId == Ids.SQUADR && !Game.isSwitchTeamColor;
        bool hasRedPodium = !IsRoyale && isShownRed;
        mDrum.Sprite = Content.Get<Sprite>(hasRedPodium ? "podium_iconic" : "podium_rare");
        mSpectatorSpine.Active = false;
        mPlayerSpine.Node.Active = playerLevelWidget.Node.Active = true;
        mRankRibbon.Active = IsRoyale;
        SetScreenHdrText(DidPlayerWin ? GAME_END.WIN : result);
        if (hasLost) mLoopAnimation = "coin_sulk";
        InitPlayerAvatar(rank, hasLost ? "lose" : "victory");
    }

    public void ShowTrophies(int trophies)
    {
        if (trophies == 0 || mTrophies.Active) return;
        mTrophyIcon.Sprite = Content.Get<Sprite>(trophies > 0 ? "trophy" : "trophy_lost");
        trophyCount.Text = trophies > 0 ? $"+{trophies}" : $"{trophies}";
        trophyCount.Color = Util.GetColor(trophies > 0 ? "FFE58A" : "FF8FB0");
        mTrophies.Scale = Vector2.Zero;
        mTrophies.Active = true;
        mTrophies.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
    }

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged += OnPlayerAvatarChanged;
    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnPlayerAvatarChanged -= OnPlayerAvatarChanged;

    /// <summary>Shows neither a victory nor a defeat, only that the local player was a spectator.</summary>
    void ShowSpectator()
    {
        imgBg.Sprite = Content.Get<Sprite>("results_stage");
        mRain.Active = false;
        mConfetti.Active = false;
        mDrum.Sprite = Content.Get<Sprite>("podium_rare");
        mSpectatorSpine.Active = true;
        mPlayerSpine.Node.Active = playerLevelWidget.Node.Active = victoryTextScript.Node.Active = false;
        mRankRibbon.Active = true;
        MoveRibbonToTitle();
        normalRankText.Text = YOU_ARE_SPECTATOR;
    }

    /// <summary>Moves the ribbon up into the place of the title, when there is none.</summary>
    void MoveRibbonToTitle() => mRankRibbon.Rect!.Position += new Vector2(0, kTitleHeight);

    void InitPlayerAvatar(int rank, string clip)
    {
        FitUnder(IsRoyale ? mRankRibbon : victoryTextScript.Node);
        if (IsRoyale) SetRankText(rank);
        if (Game.IsSquadBRGameMode()) InitSquadBRPlayerAvatar(clip);
        Pose(mPlayerSpine, actor, clip);
        int kills = actor.GetPlayerStats()?.totalKill ?? 0;
        mDrumText.Text = $"{kills} {(kills == 1 ? KILL : KILLS)}";
        playerLevelWidget.SetStarInfo(PlayerPresentation.LevelOf(actor));
    }

    void FitUnder(Node heading)
    {
        // The heading hangs from the top of the screen. Its box can't be used, because a title is still enlarged by its opening animation.
        float ceiling = Screen.Size.Y + heading.Rect!.Position.Y - heading.Rect.Size.Y;
        var figure = mPlayerSpine.Rect.Box;
        float availableHeight = ceiling - figure.Y;
        float heightWithHat = figure.Height * kRelativeHeightWithHat;
        mPlayerSpine.Node.Scale = new(Math.Min(1, availableHeight / heightWithHat));
    }

    /// <summary>Shows the title, or the ribbon in its place. In a battle royale, players who have lost only see their rank.</summary>
    void SetScreenHdrText(GAME_END result)
    {
        bool hasTitle = result == GAME_END.WIN || (!IsRoyale && result != GAME_END.NONE);
        victoryTextScript.Node.Active = hasTitle;
        if (hasTitle) victoryTextScript.SetHeaderText(result);
        else MoveRibbonToTitle();
    }

    int GetSquadRank()
    {
        string? squad = actor.PlayerIds()?.SquadId;
        // The ranking contains ids of squads. Those of players are accepted, too.
        int index = Room.GetWinnerComp()?.Winners.FindIndex(id => id == actor?.Id.Text || id == squad) ?? -1;
        // Players who were eliminated early see their results before there is a final ranking.
        return index >= 0 ? index + 1 : Room.GetSquadRank(squad);
    }

    void SetRankText(int rank)
    {
        string caption = ScriptLocalization.Get(Game.IsSquadBRGameMode() ? "YOUR SQUAD RANKED #" : "YOU RANKED #");
        normalRankText.Text = $"{caption}<color=#FFE14D><size=52>{rank}</size></color>";
        mRankRibbon.Scale = new(1.6f, 1.6f);
        mRankRibbon.ScaleTo(1, 1, 0.2f).After(0.3f).With(Ease.OutBack);
    }

    /// <summary>Places the squad mates behind the podium, left and right in turn.</summary>
    void InitSquadBRPlayerAvatar(string clip)
    {
        var mates = Room.Players().FindAll(player => player.Id != actor?.Id && player.PlayerIds()?.SquadId == actor.PlayerIds()?.SquadId);
        for (int i = 0; i < mates.Count; i++)
        {
            var mate = mPlayerSpine.Node.Copy();
            mate.Index = 0; // drawn first, and so behind the podium
            mate.Scale *= kMateScale;
            int side = i % 2 == 0 ? -1 : 1;
            int placeFromMiddle = i / 2 + 1;
            mate.Rect!.Position += new Vector2(side * placeFromMiddle * kMateSpacing, -kMateDrop);
            Pose(mate.Get<Skeleton>()!, mates[i], clip);
        }
        // The trophies have to stand above the squad mates. If the figures were scaled down, less distance is enough.
        if (mates.Count > 0) mTrophies.Rect!.Position += new Vector2(0, kTrophiesOffset * mPlayerSpine.Node.Scale.Y);
    }

    void Pose(Skeleton figure, Actor? player, string clip)
    {
        PlayerPresentation.Dress(figure, player, clip, loop: false);
        figure.Queue(track: 0, mLoopAnimation, loop: true);
    }

    void OnPlayerAvatarChanged()
    {
        if (actor.IsSpectator() || Game.CurrentHero is not { } hero) return;
        AvatarManager.Instance.SetHeroSkin(hero, mPlayerSpine, worldFigure: null);
        mPlayerSpine.Play(track: 0, mLoopAnimation, loop: true);
        playerLevelWidget.SetStarInfo(hero.Configuration.Level);
    }
}
