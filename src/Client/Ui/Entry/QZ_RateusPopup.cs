using System.Collections;

namespace Client;

/// <summary>Asks the player for feedback on the game, at growing intervals.</summary>
public sealed class QZ_RateusPopup : PopUp
{
    [Field] Node mRateusContainer = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Button mRateusBtn = null!;

    public static void Open() => UIManager.Instance.QueuePush(ScreenId.RateUsPopUpId);

    /// <summary>Data with which <see cref="GamePromotionsManager"/> opens the popup.</summary>
    public static Data Promotion() => new() { ["id"] = ScreenId.RateUsPopUpId };

    public override void OnSetup()
    {
        mCloseBtn.Tapped += OnCloseBtnClicked;
        mRateusBtn.Tapped += OnRateusBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        var player = GameManager.GetInstance().ProfileManager;
        // The number of matches between two requests is multiplied each time.
        player.iInAppNextReviewCount = int.CreateSaturating((long)player.iInAppNextReviewCount * GameSettingsManager.ConfigDetails.RateUsCounter);
        // Starts the countdown to the next request.
        player.iInAppReviewCount = player.iInAppNextReviewCount;
    }

    public override void OnPop() => PopFinished();

    public static bool IsShowing() => UIManager.Instance.IsOpen(ScreenId.RateUsPopUpId);

    /// <summary>Hides the content of the popup, opens a mail to the developers, and then closes the popup.</summary>
    public void OnRateusBtnClicked()
    {
        mRateusContainer.Active = false;
        Run(Rate());
    }

    public void OnCloseBtnClicked() => Hide();

    public void Hide() => UIManager.Instance.CloseScreen(ScreenId.RateUsPopUpId);

    public void ReviewFlowStatus(bool isOpenSuccessfully, string sMsg)
    {
        if (!isOpenSuccessfully) QZPopUpManager.Instance?.ShowNotice(sMsg);
    }

    IEnumerator Rate()
    {
        yield return TarselRateUsUtils.RequestReviewFlow(ReviewFlowStatus);
        Hide();
    }
}
