/*
 * Queues an offer to double the gold of a match, and requests a rewarded ad if the player accepts.
 * Open hands the escrow id and the gold amount to the screen as data, and OnPush reads them back
 * under the same keys. Both buttons end in CloseUI, but only the claim button goes on to the ad,
 * whose outcome arrives later in a static callback.
 */
using Client;
using QZ_MiniTasks;

namespace QZ.UI;

/// <summary>Offers to double the gold of a match for watching a video ad.</summary>
public sealed class DoubleRewardPopup : PopUp
{
    const string kEscrow = "escrow", kGold = "gold", kUiName = "GameStats", kUiLocation = "Game_Stats_Screen";
    const float duration = 2;

    [Field] Label m_descTxt = null!;
    [Field] Button m_rewardClaimBtn = null!;
    [Field] Button m_skipBtn = null!;

    /// <summary>Seconds until the player can decline.</summary>
    [Field] float m_skipTime = 1.5f;
    [Field] Image? m_flatColorImg;
    [Field] Image? m_grdientColorImg;

    string escrowId = "";

    /// <param name="escrowId">Id of the reward that is paid out after the ad.</param>
    public static void Open(string escrowId, int gold) =>
        UIManager.Instance.QueuePush(ScreenId.DoubleRewardPopUpId, new() { [kEscrow] = escrowId, [kGold] = gold });

    public override void OnSetup()
    {
        m_rewardClaimBtn.Tapped += () =>
            QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_rewardClaimBtn.Node, AudioClipHandler.ClickPositive, DoubleRewardBttonOnTap);
        m_skipBtn.Tapped += CloseUI;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        escrowId = data.Get<string>(kEscrow) ?? "";
        m_descTxt.Text = $"+ {data.Get<int>(kGold)}";
        // Hidden on each push, so an offer starts with only the claim button until m_skipTime has
        // passed.
        m_skipBtn.Node.Active = false;
        Schedule(EnableSkipBtton, m_skipTime);
        SetBGColor();
    }

    public override void OnPop() => PopFinished();

    void EnableSkipBtton() => m_skipBtn.Node.Active = true;

    void SetBGColor()
    {
        // Without a profile, an avatar or a known dye for its color, both images keep the colors
        // they have.
        if (GameManager.GetInstance().GetMyProfile()?.Avatar is not { } look || AvatarDye.Find(look.Color) == null) return;
        m_flatColorImg?.TintTo(AvatarManager.Instance.GetAvatarProfileBGColor(look.Color), duration);
        m_grdientColorImg?.TintTo(AvatarManager.Instance.GetAvatarProfileGredientColor(look.Color), duration);
    }

    void DoubleRewardBttonOnTap()
    {
        // Closing comes first, so the popup goes away even if there is no escrow id and no ad is
        // requested.
        CloseUI();
        if (escrowId == "") return;
        AdManager.GetInstance().ShowRewardedVideoAdWithEscrowId(new WatchAdRequestArgs
        {
            placementId = AdPlacementIds.DoubleGameEnd,
            purpose = AdPlacementIds.DoubleGameEnd,
            escrowId = escrowId,
            autoClaimReward = true,
            uiName = kUiName,
            uiLocation = kUiLocation,
            callback = OnDoublerAdCompletedCallback,
        });
    }

    void CloseUI()
    {
        // The results show the progress of the season pass only after this offer.
        QZ_GameEventHandler.Instance().ShowMissionHUD?.Invoke();
        UIManager.Instance.CloseScreenById(id.name);
    }

    /// <summary>
    /// Uses nothing of the popup, which is closed before the ad is requested. A status other than
    /// SUCCESS or FAILED shows no message.
    /// </summary>
    static void OnDoublerAdCompletedCallback(AdWatchResponse adWatchResponse)
    {
        if (adWatchResponse.adStatus == AdStatus.SUCCESS)
        {
            // Takes the first reward only; a missing or empty list gives 0.
            int quantity = adWatchResponse.rewards?.FirstOrDefault()?.Quantity ?? 0;
            GoldRequestHandler.ShowRewardEarned(adWatchResponse.GetRewardType(), quantity, QZ_UI_Screen_Strings.AWESOME, onTapped: () => { });
        }
        else if (adWatchResponse.adStatus == AdStatus.FAILED)
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }
}
