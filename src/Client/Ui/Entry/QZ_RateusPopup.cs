namespace Client;

/// <summary>Invites the player to say what he thinks of the game; less and less often.</summary>
public sealed class QZ_RateusPopup : PopUp
{
    [Field] Node mRateusContainer = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Button mRateusBtn = null!;

    public override void OnSetup()
    {
        mCloseBtn.Tapped += OnCloseBtnClicked;
        mRateusBtn.Tapped += OnRateusBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        var player = GameManager.GetInstance().ProfileManager;
        player.iInAppNextReviewCount *= GameSettingsManager.ConfigDetails.RateUsCounter;
        player.iInAppReviewCount = player.iInAppNextReviewCount;
    }

    public override void OnPop() => PopFinished();

    public static bool IsShowing() => UIManager.Instance.GetScreen(ScreenId.RateUsPopUpId) != null;

    public void OnRateusBtnClicked()
    {
        Run(TarselRateUsUtils.RequestReviewFlow(ReviewFlowStatus));
        mRateusContainer.Active = false;
    }

    public void OnCloseBtnClicked() => Hide();

    public void Hide() => UIManager.Instance.CloseScreen(ScreenId.RateUsPopUpId);

    public void ReviewFlowStatus(bool isOpenSuccessfully, string sMsg)
    {
        if (!isOpenSuccessfully)
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(sMsg, onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.OK);
    }
}
