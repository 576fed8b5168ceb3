using Quorrels.UI.Screens;

namespace Client;

/// <summary>Decides when home offers something unasked, and what: the season pass, one of the offers or a crate, in turns.</summary>
public sealed class OfferPopupManager
{
    internal const string bpId = BattlePassPurchaseHandler.kPass, crateId = "crate", dailyCrateId = "OFF-10-GEM-CRATE";
    const string kNudge = "Nudge";
    const string kHome = "Home_Screen", kStartOffer = "start_offer", kOffer = "offer_";

    /// <summary>Whatever is sold or rented unasked: home, the heroes' pages and the pass after a match share one a day.</summary>
    const string kSale = "sale";

    static readonly PlayerOwned<OfferPopupManager> sInstance = new(() => new());

    List<string> offerQueue = [];
    bool m_appLaunch = true;
    int m_offerShownCount, ref_seasionCount, currentOfferCount;
    string curretOfferId = "";
    double m_nextOfferAt;

    public static OfferPopupManager Instance => sInstance.Value;

    /// <summary>Nothing is offered unasked.</summary>
    public static bool IsSilent { get; set; }

    public int MatchCount { get; private set; }
    public int WinCount { get; private set; }
    public bool OfferPurchase { get; set; }

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IOfferManager? Offers => Game.GameOfferManager;
    static string Here => UIManager.Instance.GetCurrentBaseScreen() ?? kHome;

    /// <summary>Who has not played yet is left in peace.</summary>
    bool IsDue => !IsSilent && !Game.IsFirstMatch() && m_offerShownCount > 0 && Clock.AppNow >= m_nextOfferAt && !Game.ProfileManager.ModeToolTipShown
        && (m_appLaunch && OnceADay.IsDue(kStartOffer) || OfferPurchase || MatchCount >= Settings.OfferMatchCount || WinCount >= Settings.OfferWinCount);

    /// <summary>How to open what home should offer now; null if it is nothing.</summary>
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

    /// <summary>He has played a little, and nothing has wanted his money today without being asked.</summary>
    public static bool MaySell => !IsSilent && Game.KnowsTheGame() && OnceADay.IsDue(kSale);

    public static void OnSaleShown() => OnceADay.Note(kSale);

    /// <summary>Whether a hero's screen may offer something unasked. Asking takes the one time of the day.</summary>
    public static bool TakeHeroOffer()
    {
        if (!MaySell) return false;
        OnSaleShown();
        return true;
    }

    /// <summary>Whether the pass may be offered after a match. Asking takes the one time of the day, and its turn at home.</summary>
    internal static bool TakePassOffer()
    {
        if (!OnceADay.Take(kSale)) return false;
        OnceADay.Note(kOffer + bpId);
        return true;
    }

    /// <summary>Offers that hero, or another if <paramref name="isTry"/> is not set; else any hero that is on offer, else a crate.</summary>
    public void ShowTryOrUpgradeHeroOffer(string heroId, bool isTry)
    {
        var heroes = (Offers?.GetOfferToDisplay() ?? []).FindAll(pack => IsForQueue(pack) && GetHeroId(pack) != null);
        int wanted = heroes.FindIndex(pack => (GetHeroId(pack) == heroId) == isTry);
        if (heroes.Count > 0) ShowOffer(heroes[Math.Max(0, wanted)]);
        else ShowCrates()?.Invoke();
    }

    /// <summary>The film that the pass's first level names, for who has just bought the golden one; it is remembered that he was shown it.</summary>
    public static Task ShowMileStone()
    {
        if (Game.BattlePassManager.Current?.Levels[0] is not { WebMilestoneUrl.Length: > 0 } first) return Task.CompletedTask;
        Game.ProfileManager.MileStoneCount = first.Level;
        return MilestoneScripts.Open(first.WebMilestoneUrl);
    }

    /// <summary>A few offers each time the game runs; a new number in the settings begins anew.</summary>
    void SetOfferConfigValues()
    {
        if (Settings.SessionOfferCount != ref_seasionCount) m_offerShownCount = ref_seasionCount = Settings.SessionOfferCount;
    }

    /// <summary>What is new goes to the end, what is over goes.</summary>
    async Task SetOrRefreshOfferListInfo()
    {
        if (Offers is not { } offers) return;
        await Task.WhenAll(offers.RefreshOffers(), PocketMoney.Count());
        bool isNew = offerQueue.Count == 0;
        offerQueue.RemoveAll(id => id is not (bpId or crateId) && !IsOfferExist(id));
        if (Game.BattlePassManager is { Current: not null, IsGoldPassUser: false }) AddOfferToQueue(bpId);
        foreach (var pack in offers.GetOfferToDisplay() ?? [])
            if (IsForQueue(pack)) AddOfferToQueue(pack.Id);
        AddOfferToQueue(crateId);
        // most players meet one offer each time the game runs: the turns go on from the last time
        if (isNew) offerQueue = [.. offerQueue.OrderBy(id => OnceADay.LastDayOf(kOffer + id))];
    }

    void AddOfferToQueue(string id)
    {
        if (!offerQueue.Contains(id)) offerQueue.Add(id);
    }

    static bool IsForQueue(OfferPack pack) => pack.Id != dailyCrateId && pack.PackCustomData is { IsResourceOffer: false } && PocketMoney.Reaches(pack);

    /// <summary>The first hero whose tokens it brings.</summary>
    static string? GetHeroId(OfferPack offerDetail) =>
        offerDetail.Rewards.Select(reward => OfferGoods.HeroOf(reward.ItemId)?.BaseId).FirstOrDefault(hero => hero != null);

    static bool IsOfferExist(string id) => Offers?.GetOfferToDisplay()?.Exists(pack => pack.Id == id) == true;

    /// <summary>Each has its turn, some several times before the next. All others that have come today come another day.</summary>
    Action? GetOffer()
    {
        for (int looked = offerQueue.Count; looked > 0; looked--)
        {
            string id = offerQueue[0];
            int repeats = Settings.GetRepeatableOfferCount(id);
            currentOfferCount = id == curretOfferId ? currentOfferCount + 1 : 1;
            curretOfferId = id;
            if (currentOfferCount >= repeats)
            {
                offerQueue.RemoveAt(0);
                offerQueue.Add(id);
                curretOfferId = "";
            }
            if ((repeats > 1 || OnceADay.IsDue(kOffer + id)) && Opening(id) is { } open) return () => Show(id, open);
        }
        return null;
    }

    void Show(string id, Action open)
    {
        ResetOfferPopup();
        OnceADay.Note(kStartOffer);
        OnceADay.Note(kOffer + id);
        m_nextOfferAt = Clock.AppNow + Settings.TimeBetweenOffers;
        open();
    }

    void ResetOfferPopup() => (m_appLaunch, OfferPurchase, MatchCount, WinCount) = (false, false, 0, 0);

    Action? Opening(string id) => id switch
    {
        bpId => CheckForBattlePassPopup(),
        crateId => ShowCrates(),
        _ => Offers?.GetOfferPack(id) is { Exists: true } pack && PocketMoney.Reaches(pack) ? () => ShowOffer(pack) : null,
    };

    /// <summary>Null before the pass is open to the player, as soon as the season is over, he has its golden pass, or nobody sells it.</summary>
    static Action? CheckForBattlePassPopup() => Game.UnlockBattelPass() && Game.BattlePassManager is { Current.HasEnded: false, IsGoldPassUser: false } passes
        && GameElementManager.GetGameElementByType(bpId) is { } pass && passes.GetPremierPassOffer(pass.Id).Exists
        ? () => PumblePassPopup.Open()
        : null;

    void ShowOffer(OfferPack pack)
    {
        m_offerShownCount--;
        OfferPopup.Open(pack, Here, kNudge);
    }

    /// <summary>How to offer the best crate that the player's gems can buy; null if they buy none.</summary>
    public static Action? ShowCrates()
    {
        int gems = PurchaseManager.Instance.GetWalletDetails(GameElementCurrencyType.Gem);
        if (Game.CrateManager?.GetCrateForRequiredAmount(gems, null) is not { } crate || crate.PriceNow > gems) return null;
        return () => OfferPopup.Open(new OfferPopupArgs(crate.Id, crate.Rarity) { Location = Here, Action = kNudge });
    }
}
