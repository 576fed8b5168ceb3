/*
 * Takes the player through the results of a match in two stages of one screen. OnPush reads the
 * result from the pushed data and the room, sets up the outcome at once, then starts a coroutine
 * that waits for the reward data and shows trophies, crate, reward piles and experience in that
 * order. The second stage slides the rewards away and brings in the cards of the players;
 * spectators start there. The outcome has to come first, because it hides parts that later steps
 * reveal and sets mdidWin, which the crate step reads. Two flags, isShowPlayerInfo and isLeaving,
 * let the change of stage and the way home happen only once.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>What the match was worth: rank, pay, crate, the others, another match, and the way home.</summary>
public sealed class TDMGameEndStatsScreen : PopUp
{
    const float kPatience = 10, kBetweenPiles = 0.2f, kLeave = 0.25f;
    /// <summary>
    /// The first two are the amounts that one disc of a pile stands for. Up to kWidePiles piles
    /// stand kPitch apart, and more than that stand kNarrowPitch apart.
    /// </summary>
    const int kGoldOfDisc = 5, kPointsOfDisc = 3, kWidePiles = 4;
    const string kExperience = "xp";
    const float kPitch = 158, kNarrowPitch = 116;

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
    [Field] Image mDrum = null!;
    [Field] Label mDrumText = null!;
    [Field] Label mPlayerName = null!;
    [Field] Label mLevel = null!;
    [Field] Node m_rewardsHolder = null!;
    [Field] Label RewardHeaderTxt = null!;
    [Field] Node mGridRewards = null!;
    [Field] Template tDMRewardsRowPrefab = null!;
    [Field] CrateRewardView crateRewardView = null!;
    [Field] CrateSlotsView m_crateSlotsView = null!;
    [Field] Node m_playerContentHolder = null!;
    [Field] Template m_playerInfoHolderScrollFormat = null!;
    [Field] Template m_playerInfoHolderBattleRoyaleFormat = null!;
    [Field] Button m_doubleBtn = null!;
    [Field] LevelProgressBar mExperience = null!;
    [Field] ReplayOffer mReplay = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button mHomeBtn = null!;
    [Field] CoinFlight mCoins = null!;

    GAME_END playerGameEndBy;
    Actor? actor;
    Dictionary<string, int> mPlayerKillScoreDict = [];
    string sMvpPlayerID = "";
    /// <summary>
    /// mdidWin is this screen's own verdict and can differ from playerGameEndBy in battle royale,
    /// where the rank decides.
    /// </summary>
    bool mdidWin, isShowPlayerInfo, isLeaving;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static bool IsRoyale => Game.Mode == GameMode.BATTLE_ROYALE;
    static bool IsSpectator => Room.MyPlayer().IsSpectator();

    public override void OnSetup()
    {
        mHomeBtn.Tapped += OnHomeBtnTapped;
        m_nextBtn.Tapped += OnNextBtnTapped;
        m_doubleBtn.Tapped += DoubleRewards;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        playerGameEndBy = data.Get<GAME_END>("impWin");
        mPlayerKillScoreDict = data.Get<Dictionary<string, int>>("killscr") ?? [];
        actor = Room.MyPlayer();
        // Takes the first player whose MVP data has the flag set. Find gives null if there is
        // none, and the fallback then keeps the ID from being null.
        sMvpPlayerID = Room.Players().Find(player => player.GetPlayerMVP() is { isMVP: true }).PlayerIds()?.SEId ?? "";
        QZ_GameEventHandler.Instance().OnGameStateChanged?.Invoke(SubState.GameStats);
        ShowOutcome();
        Run(ShowWhatItWasWorth());
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    void ShowOutcome()
    {
        int rank = GetSquadRank();
        // In battle royale a win needs first place and a player who wasn't eliminated; the pushed
        // result isn't asked. In other modes the rank is 0 and only the pushed result counts.
        mdidWin = IsRoyale ? rank == 1 && !actor.IsEleminated() : playerGameEndBy == GAME_END.WIN;
        if (Game.ProfileManager is { } profile) profile.LastMatchWon = mdidWin;
        // Only a loss is sad, so any other result, such as a draw, gets the bright stage and the
        // confetti. A battle royale win overrides a pushed LOST here and in the header below.
        bool isSad = playerGameEndBy == GAME_END.LOST && !(IsRoyale && mdidWin);
        victoryTextScript.SetHeaderText(IsRoyale && mdidWin ? GAME_END.WIN : playerGameEndBy);
        imgBg.Sprite = Content.Get<Sprite>(isSad ? "results_stage_lose" : "results_stage");
        mRain.Active = isSad;
        mConfetti.Active = !isSad;
        mRankRibbon.Active = IsRoyale && !IsSpectator;
        if (IsRoyale) SetRankText(rank);
        HeroCast.Dress(mPlayerSpine, actor, isSad ? "lose" : "victory", false);
        mPlayerSpine.Queue(0, "idle", true);
        mDrum.Sprite = Content.Get<Sprite>(actor.PlayerIds()?.SquadId == "sR" && !Game.isSwitchTeamColor ? "podium_iconic" : "podium_rare");
        int kills = actor.GetPlayerStats()?.totalKill ?? 0;
        mDrumText.Text = $"{kills} {ScriptLocalization.Get(kills == 1 ? "KILL" : "KILLS")}";
        mPlayerName.Text = HeroCast.NameOf(actor);
        mLevel.Text = $"{actor.GetHeroData()?.GetPlayerHero()?.Configuration.Level ?? 1}";
        RewardHeaderTxt.Text = YOUR_REWARDS;
        // These parts stay hidden until their data has arrived, because the coroutine may wait for
        // seconds before it fills them.
        mTrophies.Active = m_doubleBtn.Node.Active = false;
        m_playerContentHolder.Active = false;
        crateRewardView.Node.Active = false;
    }

    /// <summary>
    /// Gives the place in battle royale, counted from 1, and 0 in other modes. The order of the
    /// winner list comes first: a player or squad at index 0 is ranked 1. If there is no list, or
    /// neither ID is in it, FindIndex or the fallback gives -1 and the room's own squad rank is
    /// used.
    /// </summary>
    static int GetSquadRank()
    {
        if (!IsRoyale) return 0;
        string? squad = Room.MyPlayer().PlayerIds()?.SquadId;
        // An entry may be the ID of a player or of a squad, so both are compared.
        int place = Room.GetWinnerComp()?.Winners.FindIndex(id => id == Room.MyPlayer()?.Id || id == squad) ?? -1;
        return place >= 0 ? place + 1 : Room.GetSquadRank(squad);
    }

    void SetRankText(int rank)
    {
        normalRankText.Text = $"{ScriptLocalization.Get(Game.IsSquadBRGameMode() ? "YOUR SQUAD RANKED #" : "YOU RANKED #")}<color=#FFE14D><size=64>{rank}</size></color>";
        // The ribbon starts enlarged and shrinks to its normal size after a short delay.
        mRankRibbon.Scale = new(1.6f, 1.6f);
        mRankRibbon.ScaleTo(1, 1, 0.2f).After(0.3f).With(Ease.OutBack);
    }

    /// <summary>The backend may need a while, but not for ever: the screen goes on without it.</summary>
    IEnumerator ShowWhatItWasWorth()
    {
        // Spectators skip the wait and the rewards and go straight to the player cards.
        if (IsSpectator)
        {
            showPlayerInfo();
            yield break;
        }
        double until = Clock.AppNow + kPatience;
        // Ends on whichever comes first: the response, an accepted replay or the end of kPatience.
        // HasPressed can already be true when the offer opens here, because ReplayOffer takes it
        // over from the room if the player accepted earlier.
        yield return Wait.Until(() => Game.LastGameEndResponse != null || mReplay.HasPressed || Clock.AppNow >= until);
        var stats = Game.GetGameEndDisplayStats();
        ShowTrophies(stats.GetTrophies());
        // The response is still null if the wait ended for another reason; the crate step then
        // does nothing.
        CheckAndShowCrateReward(Game.LastGameEndResponse);
        yield return ShowRewards(stats);
    }

    void ShowTrophies(int trophies)
    {
        mTrophies.Active = trophies != 0;
        if (trophies == 0) return;
        mTrophyIcon.Sprite = Content.Get<Sprite>(trophies > 0 ? "trophy" : "trophy_lost");
        // A negative number brings its own minus sign, so only gains need one added: 12 becomes
        // "+12" and -8 stays "-8".
        trophyCount.Text = trophies > 0 ? $"+{trophies}" : $"{trophies}";
        trophyCount.Color = Color.Parse(trophies > 0 ? "#FFE58A" : "#FF8FB0")!.Value;
        mTrophies.Scale = Vector2.Zero;
        mTrophies.ScaleTo(1, 1, 0.3f).With(Ease.OutBack);
    }

    IEnumerator ShowRewards(GameEndDisplayStats stats)
    {
        // Makes one pile for each pair of reward and currency with a positive amount. The order is
        // that of the enum, with gold before points within the same reward.
        var paid = (from reward in Enum.GetValues<GameEndReward>()
                    from item in (string[])[MatchRewards.kCoinKey, MatchRewards.kSpKey]
                    let earned = stats.GetEarnedValueFor(reward, item)
                    where earned > 0
                    select (reward, earned, IsGold: item == MatchRewards.kCoinKey)).ToList();
        int gold = paid.Where(row => row.IsGold).Sum(row => row.earned);
        // Begin gets the sum of all gold piles before the first one flies, so the amounts passed
        // to Fly in the loop add up to exactly this number.
        mCoins.Begin(gold);
        int experience = stats.GetTotalEarnedPointsFor(kExperience);
        mExperience.Begin(experience);
        float pitch = paid.Count <= kWidePiles ? kPitch : kNarrowPitch;
        for (int i = 0; i < paid.Count; i++)
        {
            var (reward, earned, isGold) = paid[i];
            var row = tDMRewardsRowPrefab.Make(mGridRewards).Get<TDMRewardsRow>()!;
            // Centres the row of piles on 0. Three piles stand at -158, 0 and 158; five use the
            // narrow pitch and reach from -232 to 232. The division must be by a float: with four
            // piles the middle is 1.5, which whole numbers would cut to 1.
            row.Rect.Position = new(pitch * (i - (paid.Count - 1) / 2f), row.Rect.Position.Y);
            row.SetRow(MatchRewards.GetHeaderTxtFor(reward, isGold ? MatchRewards.kCoinKey : MatchRewards.kSpKey, playerGameEndBy), earned, Content.Get<Sprite>(isGold ? "coin_disc" : "point_disc"), isGold ? kGoldOfDisc : kPointsOfDisc);
            // Each pile finishes its drop before the next is made, and its coins fly only after
            // the pause, when row.Top belongs to a landed pile.
            yield return row.Drop();
            yield return Wait.Seconds(kBetweenPiles);
            if (isGold) mCoins.Fly(row.Top, earned);
        }
        // Doubling needs gold to double, an escrow ID to hand to the ad, and an ad that is
        // available now.
        if (gold > 0 && stats.GetEscrow().Length > 0 && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleGameEnd)) OfferDoubling();
        yield return mExperience.Gain(experience);
    }

    void OfferDoubling()
    {
        m_doubleBtn.Node.Active = true;
        m_doubleBtn.Node.Scale = Vector2.Zero;
        m_doubleBtn.Node.ScaleTo(1, 1, kLeave).With(Ease.OutBack);
    }

    /// <summary>For a clip the gold of the match comes once more.</summary>
    void DoubleRewards()
    {
        // Blocks a second tap while the ad is being requested or shown.
        m_doubleBtn.Interactable = false;
        AdManager.GetInstance().ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DoubleGameEnd,
            escrowId = Game.GetGameEndDisplayStats().GetEscrow(),
            purpose = "double_gameend",
            autoClaimReward = true,
            callback = response =>
            {
                // The screen may have been closed while the ad ran, and its nodes must not be
                // touched then.
                if (!this.IsAlive()) return;
                // The button goes away whatever the ad's result, so this screen offers doubling
                // only once.
                m_doubleBtn.Node.Active = false;
                // Uses the gold that the response reports, not the amount on the piles. Several
                // gold entries are added up, and a missing list counts as 0.
                int gold = response.rewards?.Where(reward => reward.ItemId == MatchRewards.kCoinKey).Sum(reward => reward.Quantity) ?? 0;
                if (response.adStatus != AdStatus.SUCCESS || gold == 0) return;
                mCoins.Begin(gold);
                mCoins.Fly(m_doubleBtn.Node.WorldPosition, gold);
            },
        });
    }

    /// <summary>The crate of this match flies into its slot; a missed one stays with its porter.</summary>
    void CheckAndShowCrateReward(GameEndResponse? response)
    {
        if (response is not { } told || Game.CrateManager is not { } crates) return;
        // Only the first crate is shown. A slot without crate data fails the pattern, and the
        // missed rewards are looked at instead.
        if (crates.GetCrateSlotRewardInfo(told).FirstOrDefault() is { Data: { } won } slot)
        {
            // The slot that receives the crate is left out here, so that the crate isn't already
            // there while it flies in. OnCrateAnimationShown fills the slots again without the
            // exclusion.
            m_crateSlotsView.Init(excludeSlot: slot.SlotIndex).Forget();
            crateRewardView.Init(won, CrateRewardViewState.CanClaim, m_crateSlotsView.GetNextCrateObject(), OnCrateAnimationShown, slot.CustomData);
        }
        else if (told.missedRewards?.Select(reward => crates.GetCrate(reward.ItemId)).FirstOrDefault(crate => crate != null) is { } missed)
        {
            // Full is shown only to a winner whose slots are all taken; every other missed crate
            // appears as Locked.
            crateRewardView.Init(missed, mdidWin && crates.IsCrateSlotsFull() ? CrateRewardViewState.Full : CrateRewardViewState.Locked, null, null, null);
        }
    }

    void OnCrateAnimationShown() => m_crateSlotsView.Init().Forget();

    /// <summary>What was won leaves the stage, and everybody who was there comes onto it.</summary>
    public void showPlayerInfo()
    {
        if (isShowPlayerInfo) return;
        isShowPlayerInfo = true;
        // Fills in all slots now, in case the player moves on before the crate's animation has
        // reported its end.
        OnCrateAnimationShown();
        crateRewardView.Leave();
        m_rewardsHolder.Rect!.SlideTo(1200, null, kLeave).With(Ease.InQuad);
        m_playerContentHolder.Active = true;
        // The winner list also picks the layout: without one, as in all modes but battle royale,
        // the scrolling format is used.
        var winners = IsRoyale ? Room.GetWinnerComp()?.Winners : null;
        var view = (winners is null ? m_playerInfoHolderScrollFormat : m_playerInfoHolderBattleRoyaleFormat).Make(m_playerContentHolder).Get<QZGameEndPlayerCardsView>()!;
        view.InitializePlayerCardsView(MatchPlayers(), null, null, mPlayerKillScoreDict, sMvpPlayerID, winners);
        var place = m_playerContentHolder.Rect!;
        // Remembers the resting place, moves the cards 1000 to the right of it and slides them
        // back. The delay of kLeave equals the time that the rewards take to leave, so the two
        // don't cross.
        float stand = place.Position.X;
        place.Position = place.Position with { X = stand + 1000 };
        place.SlideTo(stand, null, kLeave + 0.1f).After(kLeave).With(Ease.OutBack);
    }

    /// <summary>Me first, then who stayed to the end.</summary>
    List<IPlayer> MatchPlayers()
    {
        string? me = Game.GameData.GetCurrentGamePlayer()?.Id;
        // True sorts before false in descending order, which puts the player's own ID on top.
        // Among the others, those who left come last, and ties keep their order because the sort
        // is stable.
        return [.. (Game.GameData.MatchPlayers() ?? []).OrderByDescending(player => player.Id == me).ThenByDescending(player => player.InGameStatus != PlayerInGameStatus.LEFT)];
    }

    void OnNextBtnTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Click_Positive");
        // The first tap normally opens the player cards and the second goes home. Players whose
        // match count is at or below the configured number skip the cards: with a setting of 3,
        // the third match leads home and the fourth shows them.
        if (isShowPlayerInfo || new ProfileStats(VLSDKManager.CurrentPlayerGame).GetTotalMatchesPlayed() <= GameSettingsManager.ConfigDetails.NumMatchesToShowAddFriend) GoHome();
        else showPlayerInfo();
    }

    void OnHomeBtnTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Click_Back");
        GoHome();
    }

    void GoHome()
    {
        // Both buttons lead here, and a second tap must not close the screen and leave the room
        // again.
        if (isLeaving) return;
        isLeaving = true;
        Game.RestGameEndResponse();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndStatsScreenId);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE,
        });
    }
}
