using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Makes the links by which friends are won, and has the server reward both when such a link is followed.</summary>
public sealed class ReferralManager : IReferralManager, IDisposable
{
    const int kOfType = 10;
    const string kCreator = "creator";

    readonly PlayerOwned<HashSet<string>> mJoined = new(() => []);

    /// <summary>The code of the player himself, once a link was made with it.</summary>
    readonly PlayerOwned<string> referralCode = new(() => "");

    /// <summary>The code of whoever invited him, until the server has said who that is.</summary>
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

    /// <summary>He follows somebody's invitation right now, and not his own.</summary>
    public bool IsInvitedByReferral =>
        inviterRefCode != "" && (!VLSDKManager.IsPlayerLoggedIn || (GetReferralCode() != "" && GetReferralCode() != inviterRefCode));

    /// <summary>How and by which road somebody was invited, in one number.</summary>
    public static int GetReferralPurpose(ReferralType referralType, SocialMediaShareSource shareSource) => (int)shareSource + (int)referralType * kOfType;

    // The roads count from 1, so the tenth ends in a 0.
    public static SocialMediaShareSource GetReferralShareSource(int purpose) => (SocialMediaShareSource)((purpose - 1) % kOfType + 1);
    public static ReferralType GetReferralType(int purpose) => (ReferralType)((purpose - 1) / kOfType);

    public void GetReferralShareLink(ReferralLinkArgs args)
    {
        if (!VLSDKManager.IsPlayerLoggedIn)
        {
            args.callback(false, "");
            return;
        }
        int purpose = GetReferralPurpose(args.referralType, args.shareSource);
        VLSDKManager.Instance.FetchReferralCode(VLConstants.ClientGameId, VLSDKManager.PlayerId, "", purpose, response =>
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
        if (!mJoined.Value.Add(friend.SenderId ?? "")) return;
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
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
            // with the id that all may know each code of a player begins
            if (VLSDKManager.CurrentPlayer?.shortId is { Length: > 0 } mine && code.StartsWith(mine, StringComparison.Ordinal))
            {
                Tell("REFERRAL_OWN");
                return;
            }
            inviterRefCode = code;
            var type = GetReferralType(purpose) == ReferralType.CreatorCode ? kCreator : "";
            var response = await VLSDKManager.Instance.SDK.Accounts.ConsumeReferralCode(VLSDKManager.PlayerId, code, type);
            if (response.Status == GRPCClientBase.kTooLate) return;
            if (response is { IsSuccess: true, Response: { Length: > 0 } answer }) Welcome(answer, code, type);
            else if (response.IsSuccess) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("REFERRAL_ASKED"));
            else Tell(response.Status switch
            {
                Api.ErrorCode.PlayerConsumereferalcodeCodeAlreadyConsumed => "REFERRAL_USED",
                Api.ErrorCode.PlayerConsumereferalcodeCodeNotFound => "REFERRAL_UNKNOWN",
                // nobody was asked: the invitation may be as good as ever
                _ => VLSDKManager.Instance.SDK.GetErrorMessage(response.Status),
            });
        }
        finally
        {
            inviterRefCode = "";
            isConsumingReferral = false;
        }
    }

    /// <summary>Who invited the player is what the server says, whatever the link claimed.</summary>
    void Welcome(string inviterReferralDataAsJson, string code, string type)
    {
        var inviter = VLDeeplinkData.FromJSONString(inviterReferralDataAsJson);
        inviter.isNewProfile = didCreateProfile;
        if (didCreateProfile) AnalyticsParameterTracking.SetRegisterSource(GetReferralShareSource(inviter.InvitePurpose).ToString());
        didCreateProfile = false;
        GameManager.GetInstance().GetPlayerGameData(VLConstants.ClientGameId, VLSDKManager.PlayerId, null);
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
        if (type == kCreator) QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Format("CREATOR_SUPPORTED", code));
        else Safely.Call(GameActionManager.SDKActions.OnReferralAccepted, inviter);
        LogReward("referral_accepted");
        if (string.IsNullOrEmpty(inviter.SenderId)) return;
        GameAnalyticsEventTracker.Instance.LogReferralAccepted(inviter);
        VLSDKManager.Instance.SendFriendReferralAcceptNotification(inviter.SenderId, null, null);
    }

    static void Tell(string term) => QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get(term));

    static void LogReward(string action)
    {
        if (GameSettingsManager.ConfigDetails.FriendReferralSetting?.ReferralReward is { } reward)
            GameAnalyticsEventTracker.Instance.LogTransactionForAction("IG", "Referral_Reward", action, "referral", [reward]);
    }
}
