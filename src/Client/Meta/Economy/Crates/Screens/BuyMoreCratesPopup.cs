using Client;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Quorrels.UI.Screens;

/// <summary>Advertises the most expensive crates for gems, with a button to the shop.</summary>
/// <remarks>Unused: players buy crates in <see cref="OfferShopScreen"/>.</remarks>
public sealed class BuyMoreCratesPopup : PopUp
{
    const int _maxCrates = 3;

    [Field] Button closeButton = null!;
    [Field] CustomButtonView buyCratesButton = null!;
    [Field] CreateUIScript crate1Image = null!;
    [Field] CreateUIScript crate2Image = null!;
    [Field] CreateUIScript crate3Image = null!;
    [Field] string crate1Name = "";
    [Field] string crate2Name = "";
    [Field] string crate3Name = "";

    Action<bool>? m_callBack;
    string uiLocation = "", uiType = "";

    /// <param name="done">Called with false when the player goes back from the shop, if they opened it from this popup.</param>
    public static Task Open(string location, string type, Action<bool>? done = null) =>
        UIManager.Instance.Show(ScreenId.BuyMoreCratesPopup, new() { ["uiloc"] = location, ["uitp"] = type, ["callback"] = done });

    public override void OnSetup()
    {
        closeButton.Tapped += Close;
        buyCratesButton.Init(ScriptLocalization.Get("BUY CRATES!"), AudioClipHandler.ClickPositive, OnBuyCratesTapped);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("callback", out m_callBack);
        data.TryGet("uiloc", out string? location);
        uiLocation = location ?? "";
        data.TryGet("uitp", out string? type);
        uiType = type ?? "";
        Log(UIInteractionAction.View);
        InitializeScreen();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Shows the three most expensive crates. If no more than three are sold for gems, shows those named in the screen's file.</summary>
    void InitializeScreen()
    {
        var crates = (GameManager.GetInstance().CrateManager?.GetStoreCratesToDisplay() ?? [])
            .Where(crate => crate.DefaultCurrencyType == GameElementCurrencyType.Gem)
            .OrderByDescending(crate => crate.CurrentPrice)
            .Select(crate => crate.Image)
            .ToList();
        if (crates.Count <= _maxCrates) SetDefaultImages();
        else SetImages(crates[0], crates[1], crates[2]);
    }

    void SetDefaultImages() => SetImages(crate1Name, crate2Name, crate3Name);

    void SetImages(string crate1, string crate2, string crate3)
    {
        crate1Image.SetCrateUI(crate1);
        crate2Image.SetCrateUI(crate2);
        crate3Image.SetCrateUI(crate3);
    }

    void OnBuyCratesTapped()
    {
        Log(UIInteractionAction.Click);
        Close();
        OfferShopScreen.Open(ShopStreet.kCrate, m_callBack);
        // The popup for upgrades may be open below this one, and would cover the shop.
        UIManager.Instance.CloseScreenById(ScreenId.HeroUpgradePopupId.name);
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);

    void Log(UIInteractionAction action) => ShopCounter.LogInteractionEvent(action, uiLocation, "Buy_Crates", uiType);
}
