using Tarsel.Core;
using VelMora.Core;

namespace Client;

/// <summary>Shows the campaign whose link the player has followed: at the start, or when the player has just returned to the game.</summary>
public sealed class CampaignDataHandler : ICampaignDataHandler
{
    VLDeeplinkData? deeplinkData;
    bool isPaused, isProcessingData;

    /// <summary>
    /// True from the moment the player starts the game or returns to it until a campaign has been dealt with or the game is minimised. While this is false, a
    /// campaign waits until the loading screen opens again.
    /// </summary>
    bool didComeToForeground = true;

    public CampaignDataHandler()
    {
        GameActionManager.SDKActions.OnCampaignDeeplinkProcessed += OnCampaignDeeplinkProcessed;
        // Clicking a link in another program counts as a return to the game, even if the game's window was open.
        App.Linked += _ => didComeToForeground = true;
    }

    public bool HasCampaignData() => deeplinkData != null;

    public void OnApplicationPause(bool isPaused)
    {
        didComeToForeground = this.isPaused && !isPaused;
        this.isPaused = isPaused;
    }

    public void ProcessCampaignData(Action? callback)
    {
        if (!isProcessingData) Show();
        callback?.Invoke();
    }

    void OnCampaignDeeplinkProcessed(VLDeeplinkData link)
    {
        deeplinkData = link;
        if (didComeToForeground && VLSDKManager.IsPlayerLoggedIn) ProcessCampaignData(callback: null);
    }

    void Show()
    {
        isProcessingData = true;
        var id = deeplinkData?.AdditionalData?.GetValueOrDefault(DeeplinkConstants.CampaignIdKey) as string;
        if (id is null || SocialPageManager.GetInstance().GetCampaignData(id) is not { } campaign) ClearCampaignData();
        // Only the season pass can be offered without an intro.
        else if (campaign is { AutoTapBtn: true, ButtonDeeplink: { DeeplinkType: DeeplinkConstants.BattlePassPopupKey } offer }) Follow(offer);
        else ShowIntro(campaign).Forget();
    }

    async Task ShowIntro(CampaignData campaign)
    {
        VLDeeplinkData? chosenLink = null;
        Action chooseLink = () => chosenLink = campaign.ButtonDeeplink;
        await GenericDownloadableBgAlertView.Open(new()
        {
            message = campaign.Message,
            header = campaign.Header,
            bgUrl = campaign.BackgroundElement?.Url,
            fgUrl = campaign.ForegroundElement?.Url,
            titleUrl = campaign.TitleElement?.Url,
            showTime = campaign.ShowTime,
            // Despite its name, this is the number of seconds that are left.
            expiryTime = campaign.ExpiryTime - VLSDKManager.ServerTimestamp,
            timeString = campaign.ExpiryTimeString,
            rightBtnTxt = campaign.ButtonText,
            rightBtnClicked = chooseLink,
            // If the image can't be loaded, the popup shows a text with this button instead.
            posBtnTxt = campaign.ButtonText,
            onPosBtnClicked = chooseLink,
            allowCloseOnButtonTap = true,
        });
        Follow(chosenLink);
    }

    /// <summary>Forgets the campaign, then follows the link if there is one.</summary>
    void Follow(VLDeeplinkData? link)
    {
        ClearCampaignData();
        if (link != null) DeeplinkManager.ProcessDeeplinkData(link);
    }

    void ClearCampaignData()
    {
        deeplinkData = null;
        didComeToForeground = false;
        isProcessingData = false;
    }
}
