using Client;
using QZ_MiniTasks;

namespace Quorrels.UI;

/// <summary>Shows the crates that come after the next reset, and sells that reset.</summary>
/// <remarks>Unused: players pay to skip a wait in <see cref="CrateSlotInfoPopup"/>.</remarks>
public sealed class CrateResetPopup : PopUp
{
    [Field] CrateSlotsView crateSlotsView = null!;
    [Field] Node mNothing = null!;
    [Field] Node mOffer = null!;
    [Field] Button closeBtn = null!;
    [Field] PurchaseButtonView resetButton = null!;

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        resetButton.Init(text: "", AudioClipHandler.ClickBuy, crateSlotsView.OnResetTimerBtnTap);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Load(onTimerEnded: Close).Forget();
    }

    public override void OnPop() => PopFinished();

    public void Close()
    {
        UIManager.Instance.CloseScreen(id);
        QZPopUpManager.ShowOfferPopup().Forget();
    }

    /// <summary>Called when the crates are reset, or when the player has too few gems for that.</summary>
    void OnResetCrates(bool reset) => CrateResetAlerts.Show(wasReset: reset, onDone: Close, onBackFromShop: ResetDone);

    /// <summary>Despite its name, called when the player comes back from the shop. From then on, the popup stays open when the wait for a crate ends.</summary>
    void ResetDone(bool reset) => Load(onTimerEnded: null).Forget();

    async Task Load(Action? onTimerEnded)
    {
        if (GameManager.GetInstance().CrateManager is not { } crates) return;
        bool isFree = crates.HasFreeReset();
        string gems = crates.GetCrateResetTimerPurchaseElement()?.CurrentPriceStr ?? "";
        resetButton.ShowPrice(isFree ? QZ_UI_Screen_Strings.FREE : gems, Content.Get<Sprite>(isFree ? "reset_free" : "gem"), "GET");
        // The number of resets per day is limited. The task counts them.
        await crates.FetchResetTimerPurchaseTask().For(this);
        mOffer.Active = crates.CanShowResetTimerPurchaseOption();
        await crateSlotsView.Init(showNextCrates: true, crateResetCallback: OnResetCrates, onTimerEnded: onTimerEnded).For(this);
        mNothing.Active = crateSlotsView.GetNextCratesAfterReset() is null;
    }
}
