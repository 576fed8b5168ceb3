using Tarsel.Core;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>The currency display, which shows the player's gold and gems. A tap on either opens the shop.</summary>
public sealed class StoreHUDUI : Component
{
    [Field] StoreCurrencyButton m_coinStoreBtn = null!;
    [Field] StoreCurrencyButton m_gemStoreBtn = null!;
    [Sound] string m_coinSpendClip = "Coin_Spend";

    /// <summary>Amounts that the wallet already contains, but whose coins or gems are still flying to this display, by currency.</summary>
    readonly Dictionary<string, int> mFlyingAmounts = [];

    static StoreHUDUI? _Instance;
    StoreHUDUI? mPrevious;

    /// <summary>The player's stats from before a purchase or claim, shown until the server has responded; null otherwise.</summary>
    ProfileStats? mHeldStats;

    /// <summary>The currency display that is visible now. If there is none, the last one; null if that is gone, too.</summary>
    public static StoreHUDUI? Instance
    {
        get
        {
            bool isShown = _Instance.IsAlive() && _Instance.Node.IsActive;
            if (!isShown) _Instance = Scenes.Find<StoreHUDUI>() ?? _Instance;
            return _Instance.IsAlive() ? _Instance : null;
        }
    }

    ProfileStats Stats => mHeldStats ?? ProfileStats.Mine;

    protected override void OnEnabled()
    {
        // A popup with a sorting order of its own lies above the screen and its currency display. The popup's display moves to the same position, to cover the
        // other one.
        mPrevious = Instance;
        if (mPrevious != null && Node.GetAbove<PopUp>() is { overrideManagedSorting: true }) Node.Position = mPrevious.Node.Position;
        _Instance = this;
        QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated += UpdateHUD;
        QZ_GameEventHandler.Instance().OnPlayerStoreItemCustomUpdate += SetHUDValue;
        GameManager.GetInstance().OnProfileStatsUpdated += OnProfileStatsUpdated;
        GameActionManager.SDKActions.OnFriendAcceptedReferral += OnReferralAccepted;
        GameActionManager.SDKActions.OnReferralAccepted += OnReferralAccepted;
        InitializeHUD();
    }

    protected override void OnDisabled()
    {
        if (_Instance == this) _Instance = mPrevious;
        QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated -= UpdateHUD;
        QZ_GameEventHandler.Instance().OnPlayerStoreItemCustomUpdate -= SetHUDValue;
        GameManager.GetInstance().OnProfileStatsUpdated -= OnProfileStatsUpdated;
        GameActionManager.SDKActions.OnFriendAcceptedReferral -= OnReferralAccepted;
        GameActionManager.SDKActions.OnReferralAccepted -= OnReferralAccepted;
    }

    public void InitializeHUD()
    {
        SetCoinDetails();
        SetGemDetails();
    }

    public void SetCoinDetails() => m_coinStoreBtn.Initailize(Stats.GetPlayerCoins() - mFlyingAmounts.GetValueOrDefault(Gold), OnCoinStoreClicked);

    public void SetGemDetails() => m_gemStoreBtn.Initailize(Stats.GetPlayerGems() - mFlyingAmounts.GetValueOrDefault(Gem), OnGemStoreClicked);

    /// <summary>Keeps showing the same amounts until <see cref="Release"/>. Otherwise a gain would be shown before its coins or gems fly here.</summary>
    public void Hold()
    {
        // A purchase or claim replaces the player's record, so these stats keep the old amounts.
        mHeldStats = ProfileStats.Mine;
    }

    public void Release()
    {
        mHeldStats = null;
        InitializeHUD();
    }

    /// <summary>Subtracts a gain from the shown amount until <see cref="Land"/> is called for it, since its coins or gems are still flying here.</summary>
    public void Expect(string currencyType, int amount) => ChangeFlyingAmount(currencyType, amount);

    public void Land(string currencyType, int amount) => ChangeFlyingAmount(currencyType, -amount);

    void ChangeFlyingAmount(string currencyType, int change)
    {
        mFlyingAmounts[currencyType] = mFlyingAmounts.GetValueOrDefault(currencyType) + change;
        ShowBalance(currencyType);
    }

    public void OnCoinStoreClicked() => OpenShop(m_coinStoreBtn, Gold);

    public void OnGemStoreClicked() => OpenShop(m_gemStoreBtn, Gem);

    public void UpdateHUD(bool isDeducted, string currencyType, int differenceAmount)
    {
        if (isDeducted) ShowDeductionAnim(currencyType, differenceAmount);
        else ShowCreditAnim(currencyType, differenceAmount);
    }

    public void ShowDeductionAnim(string currencyType, int differenceAmount)
    {
        if (currencyType == Gold) m_coinStoreBtn.ShowDeductionAnim(differenceAmount, m_coinSpendClip);
        else if (currencyType == Gem) m_gemStoreBtn.ShowDeductionAnim(differenceAmount, spendClip: null);
        ShowBalance(currencyType);
    }

    /// <summary>Shows the new balance. Despite the name, a gain isn't animated here.</summary>
    public void ShowCreditAnim(string currencyType, int differenceAmount) => ShowBalance(currencyType);

    void ShowBalance(string currencyType)
    {
        if (currencyType == Gold) SetCoinDetails();
        else if (currencyType == Gem) SetGemDetails();
    }

    /// <summary>Shows a given value until the wallet changes.</summary>
    public void SetHUDValue(string currencyType, int amount)
    {
        if (currencyType == Gold) m_coinStoreBtn.Initailize(amount, OnCoinStoreClicked);
        else if (currencyType == Gem) m_gemStoreBtn.Initailize(amount, OnGemStoreClicked);
    }

    public Vector2 GetHUDPositionFor(string itemType) => (itemType == Gold ? m_coinStoreBtn : m_gemStoreBtn).GetCurrencyIconPos();

    void OnProfileStatsUpdated(ProfileStats stats) => InitializeHUD();

    void OnReferralAccepted(VLDeeplinkData deeplinkData) => InitializeHUD();

    static void OpenShop(StoreCurrencyButton button, string currency)
    {
        var from = UIManager.Instance.GetCurrentBaseScreen();
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, clipName: "", () => InsufficientFundsPopup.GoToShop(currency, from), playSound: false);
    }
}
