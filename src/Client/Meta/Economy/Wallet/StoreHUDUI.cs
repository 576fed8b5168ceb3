using Tarsel.Core;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>Shows the player's gold and gems and follows every change of the wallet.</summary>
public sealed class StoreHUDUI : Component
{
    [Field] StoreCurrencyButton m_coinStoreBtn = null!;
    [Field] StoreCurrencyButton m_gemStoreBtn = null!;
    [Sound] string m_coinSpendClip = "Coin_Spend";

    /// <summary>What the player has already, and this purse only when it has landed here.</summary>
    readonly Dictionary<string, int> mOnTheWay = [];

    static StoreHUDUI? _Instance;
    StoreHUDUI? mBehind;

    /// <summary>What he had before he asked for something that shall fly here.</summary>
    ProfileStats? mBefore;

    /// <summary>The one on the screen in front.</summary>
    public static StoreHUDUI? Instance
    {
        get
        {
            if (!(_Instance.IsAlive() && _Instance.Node.IsActive) && Scenes.Find<StoreHUDUI>() is { } shown) _Instance = shown;
            return _Instance.IsAlive() ? _Instance : null;
        }
    }

    ProfileStats Stats => mBefore ?? ProfileStats.Mine;

    protected override void OnEnabled()
    {
        // on a popup it hides the one behind
        mBehind = Instance;
        if (mBehind != null && Node.GetAbove<PopUp>() is { overrideManagedSorting: true }) Node.Position = mBehind.Node.Position;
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
        if (_Instance == this) _Instance = mBehind;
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

    public void SetCoinDetails() => m_coinStoreBtn.Initailize(Stats.GetPlayerCoins() - mOnTheWay.GetValueOrDefault(Gold), OnCoinStoreClicked);

    public void SetGemDetails() => m_gemStoreBtn.Initailize(Stats.GetPlayerGems() - mOnTheWay.GetValueOrDefault(Gem), OnGemStoreClicked);

    /// <summary>Shows the same until <see cref="Release"/>: the record knows of a gain before it can fly.</summary>
    public void Hold() => mBefore = ProfileStats.Mine;

    public void Release()
    {
        mBefore = null;
        InitializeHUD();
    }

    /// <summary>Counts a gain only when as much of it has landed.</summary>
    public void Expect(string currencyType, int amount)
    {
        mOnTheWay[currencyType] = mOnTheWay.GetValueOrDefault(currencyType) + amount;
        ShowCreditAnim(currencyType, amount);
    }

    public void Land(string currencyType, int amount) => Expect(currencyType, -amount);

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
        else if (currencyType == Gem) m_gemStoreBtn.ShowDeductionAnim(differenceAmount, null);
        ShowCreditAnim(currencyType, differenceAmount);
    }

    public void ShowCreditAnim(string currencyType, int differenceAmount)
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
        QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, "", () => InsufficientFundsPopup.GoToShop(currency, from), playSound: false);
    }
}
