using System.Collections;

namespace Client;

/// <summary>Invites the player to say what he thinks of the game; less and less often.</summary>
public sealed class QZ_RateusPopup : PopUp
{
    [Field] Node mRateusContainer = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Button mRateusBtn = null!;

    public static void Open() => UIManager.Instance.QueuePush(ScreenId.RateUsPopUpId);

    /// <summary>For <see cref="GamePromotionsManager"/>.</summary>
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
        player.iInAppNextReviewCount = int.CreateSaturating((long)player.iInAppNextReviewCount * GameSettingsManager.ConfigDetails.RateUsCounter);
        player.iInAppReviewCount = player.iInAppNextReviewCount;
    }

    public override void OnPop() => PopFinished();

    public static bool IsShowing() => UIManager.Instance.IsOpen(ScreenId.RateUsPopUpId);

    /// <summary>The close button goes with the invitation, so the popup leaves by itself once the mail is open.</summary>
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
