using System.Collections;
using Client;
using Protocol;
using Tarsel.Analytics;

namespace Tarsel.Core;

/// <summary>Receives the links that open the game, and keeps the last one until the game is ready for it.</summary>
public sealed class DeeplinkManager : Component
{
    const int kMaxLinkLength = 4000;

    /// <summary>Path with which short links begin. The id of the link follows.</summary>
    const string kShortLinkPath = "/l/";

    IDeeplinkHandler? mHandler;
    Func<bool> readyToProcessDeeplinkFunc = () => false, checkAndProcessDeeplinkFunc = () => true;
    Routine? mWaitingRoutine;
    string mScene = "";
    bool isMainSceneLoaded;
    int mLinkCount;

    /// <summary>The link that waits until the game is ready.</summary>
    public VLDeeplinkData? DeeplinkData { get; private set; }
    /// <summary>Action or referrer in a link; null if there is none. Passed on with invitations, but not used yet.</summary>
    public VLDeeplinkData? PreRegData { get; private set; }

    /// <param name="checkAndProcessDeeplinkFunc">Called when the game is ready for a link. Returns false to drop it.</param>
    public void Init(IDeeplinkHandler handler, string sceneToProcessDeeplink, Func<bool> readyToProcessDeeplinkFunc, Func<bool> checkAndProcessDeeplinkFunc)
    {
        mHandler = handler;
        mScene = sceneToProcessDeeplink;
        this.readyToProcessDeeplinkFunc = readyToProcessDeeplinkFunc;
        this.checkAndProcessDeeplinkFunc = checkAndProcessDeeplinkFunc;
        OnSceneLoaded(Scenes.Active);
        Scenes.Loaded += OnSceneLoaded;
        App.Linked += OnDeeplinkActivated;
        VLFirebaseManager.OnFirebaseDynamicLinkReceived += OnFirebaseDynamicLinkReceived;
    }

    /// <summary>Follows a link at once, without waiting until the game is ready.</summary>
    public static void ProcessDeeplinkData(VLDeeplinkData data) => Scenes.Find<DeeplinkManager>()?.mHandler?.ProcessDeeplink(data);

    /// <summary>Opens an address from the configuration: a place in the game, or a page on the web.</summary>
    public static void Open(string address)
    {
        if (!address.StartsWith($"{QZ.QZConstants.CustomScheme}:", StringComparison.Ordinal)) TarselNativeAlertUtils.ShowWebView(address);
        else Scenes.Find<DeeplinkManager>()?.OnDeeplinkActivated(address);
    }

    /// <summary>Called when the player has clicked a notification on the desktop.</summary>
    public static void HandleRemoteNotificationOpened(VLDeeplinkData link)
    {
        if (Scenes.Find<DeeplinkManager>() is not { } manager) return;
        link.isViaPNS = true;
        AnalyticsParameterTracking.SetSessionSrc("push");
        AnalyticsParameterTracking.SessionSrcNotifId = link.DeeplinkType;
        manager.SetDeepLinkData(link);
        manager.ProcessWhenReady();
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        App.Linked -= OnDeeplinkActivated;
        VLFirebaseManager.OnFirebaseDynamicLinkReceived -= OnFirebaseDynamicLinkReceived;
    }

    void OnSceneLoaded(string scene) => isMainSceneLoaded |= scene == mScene;

    /// <summary>Called when a link to the game is opened. Anybody can write one, so foreign and broken links are refused with a message.</summary>
    void OnDeeplinkActivated(string address)
    {
        mLinkCount++;
        if (address.Length > kMaxLinkLength || !Uri.TryCreate(address, UriKind.Absolute, out var link) || link.Scheme != QZ.QZConstants.CustomScheme)
            Refuse("LINK_UNREADABLE");
        else if (link.AbsolutePath.StartsWith(kShortLinkPath, StringComparison.Ordinal))
            FollowShort(link.Host, link.AbsolutePath[kShortLinkPath.Length..], mLinkCount).For(this).Forget();
        else
            OnFirebaseDynamicLinkReceived(address);
    }

    async Task FollowShort(string host, string id, int linkNumber)
    {
        while (!VLSDKManager.IsPlayerLoggedIn) await Task.Yield();
        var response = await new LinkClient(VLSDKManager.Instance.SDK.GetGRPCChannel()).Find(id);
        bool hasNewerLink = linkNumber != mLinkCount;
        if (hasNewerLink || !this.IsAlive()) return;
        if (response is { IsSuccess: true, Response: { } address })
        {
            // Calls OnFirebaseDynamicLinkReceived, unless the same address is already being followed.
            VLFirebaseManager.Instance.OnDynamicLink(address);
            return;
        }
        if (response.Status != Api.ErrorCode.MissingData)
        {
            Refuse("NO_INTERNET");
            return;
        }
        // The server doesn't have the link. Without the name of a server, the link counts as one of this server.
        bool namesServer = Uri.CheckHostName(host) != UriHostNameType.Unknown;
        bool isOfAnotherServer = namesServer && !ServerAddress.Current.HasName(host);
        if (isOfAnotherServer) Refuse("LINK_ELSEWHERE", host);
        else Refuse("LINK_DEAD");
    }

    /// <summary>Reads a full address, and follows it once the game is ready.</summary>
    void OnFirebaseDynamicLinkReceived(string address)
    {
        var (wanted, isShared, preReg) = ReadLink(address);
        if (wanted is null)
        {
            Refuse("LINK_UNREADABLE");
            return;
        }
        SetDeepLinkPreRegData(preReg);
        AnalyticsParameterTracking.SetSessionSrc("link");
        // Invitations are left to the referral manager, which must first ask the server who has sent them. All other links are followed below.
        if (isShared) Safely.Call(GameActionManager.SDKActions.OnReferralLinkProcessed, wanted, PreRegData);
        LogLinkConsumed(wanted);
        bool isInvitation = !string.IsNullOrEmpty(wanted.SenderReferCode);
        if (isInvitation)
        {
            ClearDeepLink();
            return;
        }
        SetDeepLinkData(wanted);
        ProcessWhenReady();
    }

    /// <summary>
    /// Reads the links in an address. Wanted is the one to follow, or null if none is valid: the last valid one counts, but an action never replaces another
    /// link. IsShared is true for links that players or creators share, to the game or to a room. PreReg is the last action or referrer, if there is one.
    /// </summary>
    (VLDeeplinkData? Wanted, bool IsShared, VLDeeplinkData? PreReg) ReadLink(string address)
    {
        VLDeeplinkData? wanted = null, preReg = null;
        bool isShared = false;
        foreach (var (key, value) in ParametersOf(address))
        {
            switch (key)
            {
                case DeeplinkConstants.EventKey:
                    wanted = HandleEventDeeplink(value);
                    break;
                case DeeplinkConstants.CampaignKey:
                    if (HandleCampaignInfo(value) is { } campaign) wanted = campaign;
                    break;
                case DeeplinkConstants.ActionKey:
                    // After another link, an action is ignored.
                    if (wanted is null && HandleActionInfo(value) is { } action)
                    {
                        wanted = action;
                        // Kept here, too, since an invitation may follow in the same address and replace the action as the link to follow.
                        preReg = action;
                    }
                    break;
                case DeeplinkConstants.ReferrerKey:
                    preReg = Decode(value) ?? preReg;
                    break;
                case DeeplinkConstants.ReferCodeKey:
                    if (Decode(value) is { } shared) wanted = shared;
                    isShared = true;
                    break;
                case DeeplinkConstants.CreatorCodeKey:
                    // The link doesn't say where it was shared, so it counts as one from YouTube.
                    int purpose = ReferralManager.GetReferralPurpose(ReferralType.CreatorCode, SocialMediaShareSource.Youtube);
                    wanted = new VLDeeplinkData { SenderReferCode = value, InvitePurpose = purpose };
                    isShared = true;
                    break;
            }
        }
        return (wanted, isShared, preReg);
    }

    /// <summary>Returns the parameters of an address, including those that are packed into one as a JSON object.</summary>
    static IEnumerable<(string Key, string Value)> ParametersOf(string address)
    {
        foreach (var (key, value) in PlainParametersOf(address))
        {
            if (key != SingularShareLinkGenerator.kAllKey)
            {
                yield return (key, value);
                continue;
            }
            foreach (var (innerKey, innerValue) in Json.ReadObject(value) ?? [])
            {
                if (innerValue is string { Length: > 0 } text) yield return (innerKey, text);
            }
        }
    }

    /// <summary>Returns the parameters as they stand in an address, without empty ones.</summary>
    static IEnumerable<(string Key, string Value)> PlainParametersOf(string address)
    {
        foreach (var pair in address.Split('?').Skip(1).SelectMany(part => part.Split('&')))
        {
            int end = pair.IndexOf('=', StringComparison.Ordinal);
            bool hasValue = end >= 0 && end < pair.Length - 1;
            if (hasValue) yield return (pair[..end], Uri.UnescapeDataString(pair[(end + 1)..]));
        }
    }

    static VLDeeplinkData HandleEventDeeplink(string id) => new() { View = DeeplinkConstants.EventKey, Item = id };

    /// <summary>Returns the link of a campaign, or null if the campaign isn't known.</summary>
    static VLDeeplinkData? HandleCampaignInfo(string id) => SocialPageManager.GetInstance().GetCampaignData(id)?.DeeplinkData;

    /// <summary>Returns the link of an action, or null if the game can't follow it.</summary>
    VLDeeplinkData? HandleActionInfo(string payload) => Decode(payload);

    static void LogLinkConsumed(VLDeeplinkData link)
    {
        if (link.AdditionalData is { } more && more.ContainsKey("linkID"))
            GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("linkConsumed", new(more));
    }

    /// <summary>Reads a link, or returns null if the game can't follow it.</summary>
    VLDeeplinkData? Decode(string payload)
    {
        var link = VLDeeplinkData.FromJSONString(ShareLinkManager.DecodeDeeplink(ShareLinkManager.eKey, payload));
        // Anybody can write a link, so it must not report that a friend has accepted an invitation.
        if (link.DeeplinkType == DeeplinkConstants.ReferralAcceptType) link.DeeplinkType = null;
        return mHandler?.Knows(link.View) == true ? link : null;
    }

    void SetDeepLinkData(VLDeeplinkData link) => DeeplinkData = link;

    /// <summary>Keeps an action or a referrer. An address without one doesn't replace the last one.</summary>
    void SetDeepLinkPreRegData(VLDeeplinkData? link)
    {
        if (link is not null) PreRegData = link;
    }

    /// <summary>Forgets the link, so that the same one can be followed again.</summary>
    void ClearDeepLink()
    {
        DeeplinkData = null;
        PreRegData = null;
        VLFirebaseManager.Instance.ClearCachedDynamicLink();
    }

    void ProcessWhenReady()
    {
        Stop(mWaitingRoutine);
        mWaitingRoutine = Run(WaitBeforeProcessDeeplinks());
    }

    IEnumerator WaitBeforeProcessDeeplinks()
    {
        yield return Wait.Until(() => isMainSceneLoaded && readyToProcessDeeplinkFunc());
        var link = DeeplinkData;
        ClearDeepLink();
        if (link is null || !checkAndProcessDeeplinkFunc()) yield break;
        // An invitation to the player's current match must not lead out of it.
        if (MenuNavigation.IsInMatch && MenuNavigation.IsIn(link.Room)) yield break;
        if (MenuNavigation.IsInMatch || GameManager.GetInstance().IsTryHeroTutorial) AskToLeaveMatch(link);
        else Follow(link, mHandler!.PrepareForLink).Forget();
    }

    /// <summary>Asks before a link ends a match or the tryout of a hero, since the player may not have opened it on purpose.</summary>
    /// <remarks>Staying is the positive answer, as in the question whether to quit a match.</remarks>
    static void AskToLeaveMatch(VLDeeplinkData link) => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        ScriptLocalization.Get("LINK_LEAVES_MATCH"), onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: QZ_UI_Screen_Strings.NO,
        negBtnText: QZ_UI_Screen_Strings.YES, onClickOfNegBtn: () => Follow(link, MenuNavigation.GoHome).Forget());

    static async Task Follow(VLDeeplinkData link, Func<Task> prepare)
    {
        await prepare();
        ProcessDeeplinkData(link);
    }

    void Refuse(string term, string more = "")
    {
        ClearDeepLink();
        Stop(mWaitingRoutine);
        mWaitingRoutine = Run(ShowMessage(ScriptLocalization.Format(term, more)));
    }

    IEnumerator ShowMessage(string message)
    {
        yield return Wait.Until(() => isMainSceneLoaded && readyToProcessDeeplinkFunc());
        QZPopUpManager.Instance?.ShowNotice(message);
    }
}
