using Quorrels.UI.Screens;

namespace Client;

/// <summary>Decides when the home screen offers something for sale by itself, and what: the season pass, an offer or a crate, in turn.</summary>
public sealed class OfferPopupManager
{
    internal const string bpId = BattlePassPurchaseHandler.kPass, crateId = "crate", dailyCrateId = "OFF-10-GEM-CRATE";
    const string kNudge = "Nudge";
    const string kHome = "Home_Screen", kStartOffer = "start_offer", kOffer = "offer_";

    /// <summary>
    /// Key for <see cref="OnceADay"/>. The home screen, the screens of heroes and the season pass share it, so that only one of them opens an offer each day.
    /// </summary>
    const string kSale = "sale";

    static readonly PlayerOwned<OfferPopupManager> sInstance = new(() => new());

    List<string> offerQueue = [];
    bool m_appLaunch = true;

    /// <summary>
    /// Despite its name, the number of offers that are left in this run of the game. At 0, the home screen offers nothing more. The pass and crates aren't
    /// counted.
    /// </summary>
    int m_offerShownCount;

    /// <summary>The number of offers from the settings to which <see cref="m_offerShownCount"/> was last reset.</summary>
    int ref_seasionCount;

    /// <summary>Offer that has had some of its turns, but not all; empty if there is none.</summary>
    string curretOfferId = "";

    /// <summary>Number of turns in a row that the offer <see cref="curretOfferId"/> has had.</summary>
    int currentOfferCount;
    double m_nextOfferAt;

    public static OfferPopupManager Instance => sInstance.Value;

    /// <summary>True while a script plays the game, which offers and announcements shouldn't interrupt.</summary>
    public static bool IsSilent { get; set; }

    /// <summary>Finished shooter matches since an offer from <see cref="WhenDue"/> was last shown.</summary>
    public int MatchCount { get; private set; }

    /// <summary>Wins among the matches of <see cref="MatchCount"/>. A battle royale never counts as won.</summary>
    public int WinCount { get; private set; }

    /// <summary>True after the purchase of an offer. The home screen's next offer then doesn't wait for matches, and resets this.</summary>
    public bool OfferPurchase { get; set; }

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IOfferManager? Offers => Game.GameOfferManager;
    static string Here => UIManager.Instance.GetCurrentBaseScreen() ?? kHome;

    bool HasOffersLeft => m_offerShownCount > 0;

    /// <summary>True if the home screen may offer something now. While <c>ModeToolTipShown</c> is true, offers wait for the hint about modes.</summary>
    bool IsDue => !IsSilent
        && !Game.IsFirstMatch()
        && HasOffersLeft
        && Clock.AppNow >= m_nextOfferAt
        && !Game.ProfileManager.ModeToolTipShown
        && HasOccasion;

    /// <summary>True for the day's first offer, after the purchase of an offer, and after enough matches or wins.</summary>
    bool HasOccasion
    {
        get
        {
            // The day's first offer doesn't wait for matches, unless this run of the game has already had one.
            bool isFirstOffer = m_appLaunch && OnceADay.IsDue(kStartOffer);
            bool hasPlayedEnough = MatchCount >= Settings.OfferMatchCount || WinCount >= Settings.OfferWinCount;
            return isFirstOffer || OfferPurchase || hasPlayedEnough;
        }
    }

    /// <summary>Returns an action that opens the offer which the home screen should show now, or null.</summary>
    public static async Task<Action?> WhenDue()
    {
        Instance.SetOfferConfigValues();
        if (!Instance.IsDue) return null;
        await Instance.SetOrRefreshOfferListInfo();
        return Instance.GetOffer();
    }

    public void CheckForWinLost(bool win)
    {
        MatchCount++;
        if (win) WinCount++;
    }

    public string? GetNextOfferId() => offerQueue.FirstOrDefault();

    public void RemoveOfferFromQueue(string id) => offerQueue.Remove(id);

    /// <summary>True if the player has played a few matches and the day's automatic offer hasn't opened yet.</summary>
    public static bool MaySell => !IsSilent && Game.KnowsTheGame() && OnceADay.IsDue(kSale);

    public static void OnSaleShown() => OnceADay.MarkShown(kSale);

    /// <summary>Whether a hero's screen may offer something by itself. If so, this uses up the one offer of the day.</summary>
    public static bool TakeHeroOffer()
    {
        if (!MaySell) return false;
        OnSaleShown();
        return true;
    }

    /// <summary>
    /// Whether the season pass may be offered after a match. If so, this uses up the one offer of the day, and the pass also counts as offered on the home
    /// screen.
    /// </summary>
    internal static bool TakePassOffer()
    {
        if (!OnceADay.TryMarkShown(kSale)) return false;
        OnceADay.MarkShown(kOffer + bpId);
        return true;
    }

    /// <summary>Offers the hero, or another one if <paramref name="isTry"/> is false. Falls back to any hero on offer, then to a crate.</summary>
    public void ShowTryOrUpgradeHeroOffer(string heroId, bool isTry)
    {
        var heroes = (Offers?.GetOfferToDisplay() ?? []).FindAll(pack => IsForQueue(pack) && GetHeroId(pack) != null);
        if (heroes.Count == 0)
        {
            // Despite its name, ShowCrates only returns the action that opens the popup.
            Action? openCrateOffer = ShowCrates();
            openCrateOffer?.Invoke();
            return;
        }
        int wanted = heroes.FindIndex(IsWanted);
        ShowOffer(wanted >= 0 ? heroes[wanted] : heroes[0]);

        bool IsWanted(OfferPack pack)
        {
            bool isThisHero = GetHeroId(pack) == heroId;
            return isTry ? isThisHero : !isThisHero;
        }
    }

    /// <summary>Shows the video of the season. Called after the purchase of the golden pass.</summary>
    public static Task ShowMileStone()
    {
        if (Game.BattlePassManager.Current?.Levels[0] is not { WebMilestoneUrl.Length: > 0 } first) return Task.CompletedTask;
        // The level is only stored. Nothing reads it.
        Game.ProfileManager.MileStoneCount = first.Level;
        return MilestoneScripts.Open(first.WebMilestoneUrl);
    }

    /// <summary>Resets the number of offers left for this run of the game, if the number in the settings has changed.</summary>
    void SetOfferConfigValues()
    {
        if (Settings.SessionOfferCount == ref_seasionCount) return;
        ref_seasionCount = Settings.SessionOfferCount;
        m_offerShownCount = ref_seasionCount;
    }

    /// <summary>Fetches the offers and updates the queue: new ones are added at the end, expired ones removed.</summary>
    async Task SetOrRefreshOfferListInfo()
    {
        if (Offers is not { } offers) return;
        await Task.WhenAll(offers.RefreshOffers(), PocketMoney.FetchBalance());
        bool wasEmpty = offerQueue.Count == 0;
        offerQueue.RemoveAll(id => id is not (bpId or crateId) && !IsOfferExist(id));
        if (Game.BattlePassManager is { Current: not null, IsGoldPassUser: false }) AddOfferToQueue(bpId);
        foreach (var pack in offers.GetOfferToDisplay() ?? [])
            if (IsForQueue(pack)) AddOfferToQueue(pack.Id);
        AddOfferToQueue(crateId);
        // Most players see one offer per run of the game, so the turns continue where the last run ended.
        if (wasEmpty) offerQueue = [.. offerQueue.OrderBy(id => OnceADay.LastDayOf(kOffer + id))];
    }

    void AddOfferToQueue(string id)
    {
        if (!offerQueue.Contains(id)) offerQueue.Add(id);
    }

    static bool IsForQueue(OfferPack pack) => pack.Id != dailyCrateId && pack.PackCustomData is { IsResourceOffer: false } && PocketMoney.CanAfford(pack);

    /// <summary>The first hero whose tokens the offer contains; null if there is none.</summary>
    static string? GetHeroId(OfferPack offerDetail) =>
        offerDetail.Rewards.Select(reward => OfferGoods.HeroOf(reward.ItemId)?.BaseId).FirstOrDefault(hero => hero != null);

    static bool IsOfferExist(string id) => Offers?.GetOfferToDisplay()?.Exists(pack => pack.Id == id) == true;

    /// <summary>
    /// Takes turns from the queue until an offer can be shown, and returns an action that opens it; null if none can. Some offers come several times in a
    /// row, others at most once a day.
    /// </summary>
    Action? GetOffer()
    {
        int maxTurns = offerQueue.Count;
        for (int turn = 0; turn < maxTurns; turn++)
        {
            string id = TakeTurn();
            bool isRepeated = Settings.GetRepeatableOfferCount(id) > 1;
            bool isDue = isRepeated || OnceADay.IsDue(kOffer + id);
            if (isDue && GetOpenAction(id) is { } open) return () => Show(id, open);
        }
        return null;
    }

    /// <summary>Returns the first offer in the queue and uses up one of its turns. With its last turn, the offer goes to the end of the queue.</summary>
    string TakeTurn()
    {
        string id = offerQueue[0];
        bool hadTurnBefore = id == curretOfferId;
        currentOfferCount = hadTurnBefore ? currentOfferCount + 1 : 1;
        curretOfferId = id;
        bool isLastTurn = currentOfferCount >= Settings.GetRepeatableOfferCount(id);
        if (isLastTurn)
        {
            offerQueue.RemoveAt(0);
            offerQueue.Add(id);
            // If there is no other offer, this one has the next turn, too. Its turns are then counted from 1 again.
            curretOfferId = "";
        }
        return id;
    }

    void Show(string id, Action open)
    {
        ResetOfferPopup();
        OnceADay.MarkShown(kStartOffer);
        OnceADay.MarkShown(kOffer + id);
        m_nextOfferAt = Clock.AppNow + Settings.TimeBetweenOffers;
        open();
    }

    void ResetOfferPopup()
    {
        m_appLaunch = false;
        OfferPurchase = false;
        MatchCount = 0;
        WinCount = 0;
    }

    Action? GetOpenAction(string id) => id switch
    {
        bpId => CheckForBattlePassPopup(),
        crateId => ShowCrates(),
        _ => CheckForOffer(id),
    };

    /// <summary>Returns an action that shows an offer, or null if the offer doesn't exist or the player can't afford it.</summary>
    Action? CheckForOffer(string id)
    {
        if (Offers?.GetOfferPack(id) is not { Exists: true } pack || !PocketMoney.CanAfford(pack)) return null;
        return () => ShowOffer(pack);
    }

    /// <summary>Returns an action that offers the golden pass. Null if the pass is locked or over, the player owns it, or it isn't for sale.</summary>
    static Action? CheckForBattlePassPopup()
    {
        if (!Game.UnlockBattelPass() || Game.BattlePassManager is not { Current.HasEnded: false, IsGoldPassUser: false } passes) return null;
        bool isForSale = GameElementManager.GetGameElementByType(bpId) is { } pass && passes.GetPremierPassOffer(pass.Id).Exists;
        return isForSale ? () => PumblePassPopup.Open() : null;
    }

    void ShowOffer(OfferPack pack)
    {
        m_offerShownCount--;
        OfferPopup.Open(pack, Here, kNudge);
    }

    /// <summary>Returns an action that offers the best crate which the player's gems can buy, or null if they can't buy any.</summary>
    public static Action? ShowCrates()
    {
        int gems = PurchaseManager.Instance.GetWalletDetails(GameElementCurrencyType.Gem);
        if (Game.CrateManager?.GetCrateForRequiredAmount(gems, rarity: null) is not { } crate || crate.DiscountedPrice > gems) return null;
        return () => OfferPopup.Open(new OfferPopupArgs(crate.Id, crate.Rarity) { Location = Here, Action = kNudge });
    }
}
