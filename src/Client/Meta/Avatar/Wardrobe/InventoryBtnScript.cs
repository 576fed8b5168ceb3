using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace Client;

/// <summary>The button on the home screen that opens the inventory.</summary>
public sealed class InventoryBtnScript : Component
{
    [Field] Button btn = null!;
    [Field] Label btnTxt = null!;

    protected override void OnEnabled()
    {
        btn.Tapped += OnInventoryBtnClicked;
        Texts.Changed += OnLocalize;
    }

    protected override void OnFirstFrame() => OnLocalize();

    protected override void OnDisabled()
    {
        btn.Tapped -= OnInventoryBtnClicked;
        Texts.Changed -= OnLocalize;
    }

    void OnLocalize() => btnTxt.Text = ScriptLocalization.Get("INVENTORY").ToUpperInvariant();

    /// <summary>Opens the inventory. The click itself is silent, since the curtain that closes first has a sound.</summary>
    void OnInventoryBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(btn.Node, AudioClipHandler.ClickDefault, () =>
    {
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Home_Screen", "Shop", "Home_Screen_UI");
        ScreenButton.Open(ScreenId.InventoryShopId, hideCurrent: false);
    }, playSound: false);
}
