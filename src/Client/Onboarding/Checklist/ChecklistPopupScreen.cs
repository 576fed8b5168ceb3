using System.Globalization;
using System.Text.Json;
using QZ_MiniTasks;
using QZ_UIScreens;
using Tarsel.Analytics;
using Tarsel.Core;
using VelMora.Utilities;

namespace Client;

/// <summary>Shows the conditions for early access to an event. Players who meet them can claim the access.</summary>
public sealed class ChecklistPopupScreen : PopUp
{
    const float kPopTime = 0.25f;

    /// <summary>Value of "type" in the link that requests early access. A long, like the numbers of links that were read from JSON.</summary>
    const long kEarlyAccessType = 1;

    [Field] AvatarHolderWithBase m_avatarHolder = null!;
    [Field] Label m_playerName = null!;
    /// <summary>Shows the player's experience points, despite the name.</summary>
    [Field] Label m_playerIq = null!;
    [Field] Label m_speechBubbleTxt = null!;
    [Field] Label m_subHeader = null!;
    [Field] Label m_buttonTxt = null!;
    [Field] Button m_backBtn = null!;
    [Field] Button m_claimBtn = null!;
    [Field] Button m_youtubeBtn = null!;
    [Field] Button m_discordBtn = null!;
    [Field] Button m_twitterBtn = null!;

    /// <summary>A doormat, shown until the player can claim the access. After that, the claim button is shown instead.</summary>
    [Field] Node mMat = null!;
    [Field] Node mRows = null!;
    [Field] Template m_staticChecklistRowPrefab = null!;
    [Field] Template m_actionableChecklistRowPrefab = null!;

    EventPopupSetting popupSetting = null!;
    InviteSetting? inviteSetting;

    /// <summary>Opens the screen in place of the current one.</summary>
    public static void Open(EventPopupSetting setting) =>
        UIManager.Instance.QueuePush(ScreenId.ChecklistScreenId, new() { ["data"] = setting }, shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        m_backBtn.Tapped += Hide;
        m_claimBtn.WhenPressed(AudioClipHandler.ClickPositive, OnClaimButtonTap);
        foreach (var (button, source) in FollowButtons)
            button.WhenPressed(() => OnSocialMediaFollowBtnTapped(source));
    }

    protected override void OnEnabled() => QZ_GameEventHandler.Instance().OnCompleteOfChecklistForEventAccess += CheckForCheckListCompletion;

    protected override void OnDisabled() => QZ_GameEventHandler.Instance().OnCompleteOfChecklistForEventAccess -= CheckForCheckListCompletion;

    public override void OnPush(Data data)
    {
        PushFinished();
        ShowChecklistScreen(data.Get<EventPopupSetting>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void ShowChecklistScreen(EventPopupSetting eventPopupSetting)
    {
        popupSetting = eventPopupSetting;
        LoadData(popupSetting.GetConditionsToDisplay() ?? []);
        if (popupSetting.subDisplaySetting is { } display)
        {
            m_subHeader.Text = ScriptLocalization.Get(display.subHeader);
            m_buttonTxt.Text = ScriptLocalization.Get(display.button);
            m_speechBubbleTxt.Text = ScriptLocalization.Get(display.header);
            var character = Store.GetCustomizeStoreItems().Find(item => item.Id == display.characterId);
            m_avatarHolder.InitializeAvatarWithBase(character, loop: true);
            inviteSetting = FindInvitation(display);
        }
        foreach (var (button, source) in FollowButtons) button.Node.Active = AddressOf(source).Length > 0;
        m_playerName.Text = Label.Escape(GameManager.GetInstance().GetMyProfile().Avatar?.DisplayName ?? "");
        m_playerIq.Text = ProfileStats.Mine.GetXPPoints().ToString(CultureInfo.InvariantCulture);
        ShowClaim(popupSetting.HasCompletedConditions());
        QZ_SoundManager.Instance.PlayAudioClip("Cage_Lift");
    }

    /// <summary>Returns the checklist's invitation, or null if it has none. An invitation of the event's popup replaces it.</summary>
    InviteSetting? FindInvitation(PopupDisplaySetting checklist)
    {
        if (checklist.socialInviteKey == "") return null;
        string popupKey = popupSetting.mainDisplaySetting?.socialInviteKey ?? "";
        string key = popupKey != "" ? popupKey : checklist.socialInviteKey;
        return GameSettingsManager.ConfigDetails.GetInviteSetting(key);
    }

    /// <summary>Creates a row for each kind of condition. Those that only inform are above those that can be tapped.</summary>
    void LoadData(Condition[] displayConditions)
    {
        foreach (var old in mRows.Children) old.Destroy();
        foreach (var row in displayConditions.GroupBy(condition => condition.itemDisplayType).OrderBy(row => row.Key))
        {
            var template = row.Key == ItemDisplayType.Flat ? m_staticChecklistRowPrefab : m_actionableChecklistRowPrefab;
            template.Make(mRows).Get<StaticChecklistRowView>()!.SetRowData([.. row]);
        }
    }

    void CheckForCheckListCompletion()
    {
        if (m_claimBtn.Node.Active || !popupSetting.HasCompletedConditions()) return;
        ShowClaim(canClaim: true);
        m_claimBtn.Node.Scale = Vector2.Zero;
        m_claimBtn.Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayAudioClip("Task_Complete");
    }

    void ShowClaim(bool canClaim)
    {
        m_claimBtn.Node.Active = canClaim;
        mMat.Active = !canClaim;
    }

    /// <summary>Requests early access, and closes the screen. The server checks the conditions itself.</summary>
    void OnClaimButtonTap()
    {
        var display = popupSetting.subDisplaySetting ?? popupSetting.mainDisplaySetting;
        if (display?.buttonAction is not { ValueKind: JsonValueKind.Object } action) return;
        var link = VLDeeplinkData.FromJSONString(action.GetRawText());
        link.DeeplinkType = DeeplinkConstants.GameEventPopupType;
        link.Category = popupSetting.eventId;
        link.AdditionalData = new() { ["type"] = kEarlyAccessType };
        DeeplinkManager.ProcessDeeplinkData(link);
        Hide();
        GameAnalyticsEventTracker.Instance.LogUIInteractionEvent("Claim", "EarlyAccess", "Checklist", nameof(EventPopupType.EarlyAccess));
    }

    /// <summary>Shares the game's page on a social network. Unused.</summary>
    public void OnShareButtonTap(SocialMediaShareSource shareSource) => inviteSetting?.SharePage(shareSource);

    void OnSocialMediaFollowBtnTapped(SocialMediaShareSource source)
    {
        string address = AddressOf(source);
        if (IconManager.IsOnTheWeb(address)) TarselNativeAlertUtils.ShowWebView(address);
    }

    /// <summary>Address that the button of a social network opens; empty if the button is hidden.</summary>
    string AddressOf(SocialMediaShareSource source)
    {
        // Only the networks that the invitation names have a button.
        if (inviteSetting?.PageOf(source) is not { } invitationPage) return "";
        // The button opens the page to follow. The invitation's page, which is meant for sharing, is only a substitute.
        string followPage = SocialFollowUtility.GetFollowWebUrl(source);
        return followPage != "" ? followPage : invitationPage;
    }

    (Button Button, SocialMediaShareSource Source)[] FollowButtons =>
        [(m_youtubeBtn, SocialMediaShareSource.Youtube), (m_discordBtn, SocialMediaShareSource.Discord), (m_twitterBtn, SocialMediaShareSource.Twitter)];

    void Hide() => UIManager.Instance.CloseScreen(id);
}
