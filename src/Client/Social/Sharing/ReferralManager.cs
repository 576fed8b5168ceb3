using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Creates referral links, and reports those that the player follows to the server.</summary>
public sealed class ReferralManager : IReferralManager, IDisposable
{
    const int kSourceCount = 10;
    const string kCreator = "creator";

    readonly PlayerOwned<HashSet<string>> mJoinedFriends = new(() => []);

    /// <summary>The player's own referral code; empty until a link has been created.</summary>
    readonly PlayerOwned<string> referralCode = new(() => "");

    /// <summary>The referral code that the server is being asked about; otherwise empty.</summary>
    string inviterRefCode = "";
    bool didCreateProfile, isConsumingReferral;

    public ReferralManager()
    {
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
        GameActionManager.SDKActions.OnReferralLinkProcessed += OnReferralLinkProcessed;
    }

    public void Dispose()
    {
        GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;
        GameActionManager.SDKActions.OnReferralLinkProcessed -= OnReferralLinkProcessed;
    }

    public string GetReferralCode() => referralCode.Value;
    public string GetInviteReferralCode() => inviterRefCode;

    /// <summary>True while the server checks another player's invitation, but false if the signed-in player's own code isn't known yet. Not in use.</summary>
    public bool IsInvitedByReferral
    {
        get
        {
            if (inviterRefCode == "") return false;
            if (!VLSDKManager.IsPlayerLoggedIn) return true;
            return GetReferralCode() != "" && GetReferralCode() != inviterRefCode;
        }
    }

    /// <summary>Combines the type of an invitation and the way of sharing it in one number.</summary>
    public static int GetReferralPurpose(ReferralType referralType, SocialMediaShareSource shareSource) => (int)shareSource + (int)referralType * kSourceCount;

    // The ways of sharing are numbered from 1 to 10, not from 0 to 9.
    public static SocialMediaShareSource GetReferralShareSource(int purpose) => (SocialMediaShareSource)((purpose - 1) % kSourceCount + 1);
    public static ReferralType GetReferralType(int purpose) => (ReferralType)((purpose - 1) / kSourceCount);

    public void GetReferralShareLink(ReferralLinkArgs args)
    {
        if (!VLSDKManager.IsPlayerLoggedIn)
        {
            args.callback(false, "");
            return;
        }
        int purpose = GetReferralPurpose(args.referralType, args.shareSource);
        VLSDKManager.Instance.FetchReferralCode(VLConstants.ClientGameId, VLSDKManager.PlayerId, referalCustomData: "", purpose, response =>
        {
            if (response is not { IsSuccess: true, Response: { Length: > 0 } code })
            {
                args.callback(false, "");
                return;
            }
            referralCode.Value = code;
            VLShareUtility.GetShareLink(args.shareSource, args.callback, code, purpose);
        });
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool isNewProfile, bool isTester) => didCreateProfile = isNewProfile;

    public void FriendJoined(VLDeeplinkData friend)
    {
        if (!mJoinedFriends.Value.Add(friend.SenderId ?? "")) return;
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
        // The server names the item that the player got for the friend, if there was a reward.
        if (!string.IsNullOrEmpty(friend.Item)) LogReward("referral_sent");
        Safely.Call(GameActionManager.SDKActions.OnFriendAcceptedReferral, friend);
    }

    void OnReferralLinkProcessed(VLDeeplinkData? link, VLDeeplinkData? preRegData)
    {
        if (!isConsumingReferral && link is { SenderReferCode: { Length: > 0 } code }) Consume(code, link.InvitePurpose).Forget();
    }

    async Task Consume(string code, int purpose)
    {
        isConsumingReferral = true;
        try
        {
            while (!VLSDKManager.IsPlayerLoggedIn) await Task.Yield();
            // The code of a player begins with their short id.
            if (VLSDKManager.CurrentPlayer?.shortId is { Length: > 0 } mine && code.StartsWith(mine, StringComparison.Ordinal))
            {
                ShowNotice(ScriptLocalization.Get("REFERRAL_OWN"));
                return;
            }
            inviterRefCode = code;
            var type = GetReferralType(purpose) == ReferralType.CreatorCode ? kCreator : "";
            var response = await VLSDKManager.Instance.SDK.Accounts.ConsumeReferralCode(VLSDKManager.PlayerId, code, type);
            // Another player has signed in.
            if (response.Status == GRPCClientBase.kTooLate) return;
            if (!response.IsSuccess) ShowNotice(ReasonFor(response.Status));
            else if (response.Response is { Length: > 0 } answer) OnInvitationAccepted(answer, code, type);
            // A response without data means that the server has only sent a friend request to the owner of the code.
            else QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("REFERRAL_ASKED"));
        }
        finally
        {
            inviterRefCode = "";
            isConsumingReferral = false;
        }
    }

    /// <summary>Message for the player about why the server hasn't accepted a referral code.</summary>
    static string ReasonFor(Api.ErrorCode status) => status switch
    {
        Api.ErrorCode.PlayerConsumereferalcodeCodeAlreadyConsumed => ScriptLocalization.Get("REFERRAL_USED"),
        Api.ErrorCode.PlayerConsumereferalcodeCodeNotFound => ScriptLocalization.Get("REFERRAL_UNKNOWN"),
        // The server didn't decide, so the invitation may still be valid.
        _ => VLSDKManager.Instance.SDK.GetErrorMessage(status),
    };

    /// <summary>Called when the server has accepted an invitation. The response says who has sent it, since the link can't be trusted.</summary>
    void OnInvitationAccepted(string inviterReferralDataAsJson, string code, string type)
    {
        var inviter = VLDeeplinkData.FromJSONString(inviterReferralDataAsJson);
        inviter.isNewProfile = didCreateProfile;
        if (didCreateProfile) AnalyticsParameterTracking.SetRegisterSource(GetReferralShareSource(inviter.InvitePurpose).ToString());
        didCreateProfile = false;
        // The server may have added a reward and a friend, so the player's data and friends are fetched again.
        GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, callback: null);
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
        if (type == kCreator) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Format("CREATOR_SUPPORTED", code));
        else Safely.Call(GameActionManager.SDKActions.OnReferralAccepted, inviter);
        LogReward("referral_accepted");
        if (string.IsNullOrEmpty(inviter.SenderId)) return;
        GameAnalyticsEventTracker.Instance.LogReferralAccepted(inviter);
        VLSDKManager.Instance.SendFriendReferralAcceptNotification(inviter.SenderId, additionalData: null, callback: null);
    }

    static void ShowNotice(string message) => QZPopUpManager.Instance?.ShowNotice(message);

    static void LogReward(string action)
    {
        if (GameSettingsManager.ConfigDetails.FriendReferralSetting?.ReferralReward is { } reward)
            GameAnalyticsEventTracker.Instance.LogTransactionForAction("IG", "Referral_Reward", action, "referral", [reward]);
    }
}
