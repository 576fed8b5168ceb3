using System.Collections;
using Client;
using Protocol;
using Tarsel.Analytics;

namespace Tarsel.Core;

/// <summary>Takes the links by which the game is opened, and keeps the last one until the game is ready for it.</summary>
public sealed class DeeplinkManager : Component
{
    const int kLongest = 4000;

    /// <summary>A code of somebody whose channel the player watched.</summary>
    const int kOfACreator = 47;

    IDeeplinkHandler? mHandler;
    Func<bool> readyToProcessDeeplinkFunc = () => false, checkAndProcessDeeplinkFunc = () => true;
    Routine? mWaiting;
    string mScene = "";
    bool isMainSceneLoaded;
    int mLinks;

    /// <summary>The link that waits.</summary>
    public VLDeeplinkData? DeeplinkData { get; private set; }
    public VLDeeplinkData? PreRegData { get; private set; }

    /// <param name="checkAndProcessDeeplinkFunc">Has the last word on a link for which the game is ready: false drops it.</param>
    public void Init(IDeeplinkHandler handler, string sceneToProcessDeeplink, Func<bool> readyToProcessDeeplinkFunc, Func<bool> checkAndProcessDeeplinkFunc)
    {
        (mHandler, mScene) = (handler, sceneToProcessDeeplink);
        (this.readyToProcessDeeplinkFunc, this.checkAndProcessDeeplinkFunc) = (readyToProcessDeeplinkFunc, checkAndProcessDeeplinkFunc);
        OnSceneLoaded(Scenes.Active);
        Scenes.Loaded += OnSceneLoaded;
        App.Linked += OnDeeplinkActivated;
        VLFirebaseManager.OnFirebaseDynamicLinkReceived += OnFirebaseDynamicLinkReceived;
    }

    /// <summary>A link from inside the game is followed at once.</summary>
    public static void ProcessDeeplinkData(VLDeeplinkData data) => Scenes.Find<DeeplinkManager>()?.mHandler?.ProcessDeeplink(data);

    /// <summary>Goes to a page that the configuration names: a place in the game or one on the web.</summary>
    public static void Open(string address)
    {
        if (!address.StartsWith($"{QZ.QZConstants.CustomScheme}:", StringComparison.Ordinal)) TarselNativeAlertUtils.ShowWebView(address);
        else Scenes.Find<DeeplinkManager>()?.OnDeeplinkActivated(address);
    }

    /// <summary>The player clicked a notice on his desktop.</summary>
    public static void HandleRemoteNotificationOpened(VLDeeplinkData record)
    {
        if (Scenes.Find<DeeplinkManager>() is not { } manager) return;
        record.isViaPNS = true;
        AnalyticsParameterTracking.SetSessionSrc("push");
        AnalyticsParameterTracking.SessionSrcNotifId = record.DeeplinkType;
        manager.SetDeepLinkData(record);
        manager.ProcessWhenReady();
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        App.Linked -= OnDeeplinkActivated;
        VLFirebaseManager.OnFirebaseDynamicLinkReceived -= OnFirebaseDynamicLinkReceived;
    }

    void OnSceneLoaded(string scene) => isMainSceneLoaded |= scene == mScene;

    /// <summary>Anybody can write a link: what is none of the game's, or broken, is refused in one sentence.</summary>
    void OnDeeplinkActivated(string address)
    {
        mLinks++;
        if (address.Length > kLongest || !Uri.TryCreate(address, UriKind.Absolute, out var link) || link.Scheme != QZ.QZConstants.CustomScheme)
            Refuse("LINK_UNREADABLE");
        else if (link.AbsolutePath.StartsWith("/l/", StringComparison.Ordinal))
            FollowShort(link.Host, link.AbsolutePath[3..], mLinks).For(this).Forget();
        else
            OnFirebaseDynamicLinkReceived(address);
    }

    async Task FollowShort(string host, string id, int number)
    {
        while (!VLSDKManager.IsPlayerLoggedIn) await Task.Yield();
        var response = await new LinkClient(VLSDKManager.Instance.SDK.GetGRPCChannel()).Find(id);
        if (number != mLinks || !this.IsAlive()) return;
        if (response is { IsSuccess: true, Response: { } address }) VLFirebaseManager.Instance.OnDynamicLink(address);
        else if (response.Status != Api.ErrorCode.MissingData) Refuse("NO_INTERNET");
        else if (Uri.CheckHostName(host) == UriHostNameType.Unknown || ServerAddress.Current.IsCalled(host)) Refuse("LINK_DEAD");
        else Refuse("LINK_ELSEWHERE", host);
    }

    /// <summary>Takes what a whole address says.</summary>
    void OnFirebaseDynamicLinkReceived(string address)
    {
        VLDeeplinkData? wanted = null;
        bool isReferral = false;
        foreach (var (key, value) in ParametersOf(address))
        {
            switch (key)
            {
                case DeeplinkConstants.EventKey: wanted = HandleEventDeeplink(value); break;
                case DeeplinkConstants.CampaignKey: wanted = HandleCampaignInfo(value) ?? wanted; break;
                case DeeplinkConstants.ActionKey: wanted ??= HandleActionInfo(value); break;
                case DeeplinkConstants.ReferrerKey: SetDeepLinkPreRegData(Decode(value)); break;
                case DeeplinkConstants.ReferCodeKey: (wanted, isReferral) = (Decode(value) ?? wanted, true); break;
                case DeeplinkConstants.CreatorCodeKey:
                    (wanted, isReferral) = (new VLDeeplinkData { SenderReferCode = value, InvitePurpose = kOfACreator }, true);
                    break;
            }
        }
        if (wanted is null)
        {
            Refuse("LINK_UNREADABLE");
            return;
        }
        SetDeepLinkData(wanted);
        AnalyticsParameterTracking.SetSessionSrc("link");
        if (isReferral) Safely.Call(GameActionManager.SDKActions.OnReferralLinkProcessed, wanted, PreRegData);
        LogLinkConsumed(wanted);
        // whoever followed an invitation hears from the server who sent it, and is led on from there
        if (string.IsNullOrEmpty(wanted.SenderReferCode)) ProcessWhenReady();
        else ClearDeepLink();
    }

    static IEnumerable<(string Key, string Value)> ParametersOf(string address)
    {
        foreach (var pair in address.Split('?').Skip(1).SelectMany(part => part.Split('&')))
        {
            int end = pair.IndexOf('=', StringComparison.Ordinal);
            if (end < 0 || end == pair.Length - 1) continue;
            var (key, value) = (pair[..end], Uri.UnescapeDataString(pair[(end + 1)..]));
            if (key != SingularShareLinkGenerator.kAllKey) yield return (key, value);
            else
                foreach (var (inner, said) in Json.ReadObject(value) ?? [])
                    if (said is string { Length: > 0 } text) yield return (inner, text);
        }
    }

    static VLDeeplinkData HandleEventDeeplink(string id) => new() { View = DeeplinkConstants.EventKey, Item = id };

    /// <summary>Null for a campaign that is over.</summary>
    static VLDeeplinkData? HandleCampaignInfo(string id) => SocialPageManager.GetInstance().GetCampaignData(id)?.DeeplinkData;

    /// <summary>Goes along with an invitation; alone it is followed itself.</summary>
    VLDeeplinkData? HandleActionInfo(string payload)
    {
        var action = Decode(payload);
        SetDeepLinkPreRegData(action);
        return action;
    }

    static void LogLinkConsumed(VLDeeplinkData record)
    {
        if (record.AdditionalData is { } more && more.ContainsKey("linkID"))
            GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("linkConsumed", new(more));
    }

    /// <summary>Null unless the game can follow it. What only the game's own server may say is left out.</summary>
    VLDeeplinkData? Decode(string payload)
    {
        var record = VLDeeplinkData.FromJSONString(ShareLinkManager.DecodeDeeplink(ShareLinkManager.eKey, payload));
        if (record.DeeplinkType == DeeplinkConstants.ReferralAcceptType) record.DeeplinkType = null;
        return mHandler?.Knows(record.View) == true ? record : null;
    }

    /// <summary>A newer link takes the place of one that still waits.</summary>
    void SetDeepLinkData(VLDeeplinkData record) => DeeplinkData = record;

    void SetDeepLinkPreRegData(VLDeeplinkData? record) => PreRegData = record ?? PreRegData;

    /// <summary>The same link may be followed again from now on.</summary>
    void ClearDeepLink()
    {
        (DeeplinkData, PreRegData) = (null, null);
        VLFirebaseManager.Instance.ClearCachedDynamicLink();
    }

    void ProcessWhenReady()
    {
        Stop(mWaiting);
        mWaiting = Run(WaitBeforeProcessDeeplinks());
    }

    IEnumerator WaitBeforeProcessDeeplinks()
    {
        yield return Wait.Until(() => isMainSceneLoaded && readyToProcessDeeplinkFunc());
        var record = DeeplinkData;
        ClearDeepLink();
        if (record is null || !checkAndProcessDeeplinkFunc()) yield break;
        // an invitation into the match that he plays must not lead him out of it
        if (MenuRoad.IsInMatch && MenuRoad.IsIn(record.Room)) yield break;
        if (MenuRoad.IsInMatch || GameManager.GetInstance().IsTryHeroTutorial) AskToLeaveMatch(record);
        else Follow(record, mHandler!.ClearTheWay).Forget();
    }

    /// <summary>Others count on the player, or he fights toys for a score, and the link may have come by itself.</summary>
    static void AskToLeaveMatch(VLDeeplinkData record) => QZPopUpManager.Instance?.ShowDefaultAlertDialog(
        ScriptLocalization.Get("LINK_LEAVES_MATCH"), onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.NO,
        negBtnText: QZ_UI_Screen_Strings.YES, onClickOfNegBtn: () => Follow(record, MenuRoad.GoHome).Forget());

    static async Task Follow(VLDeeplinkData record, Func<Task> clear)
    {
        await clear();
        ProcessDeeplinkData(record);
    }

    void Refuse(string term, string more = "")
    {
        ClearDeepLink();
        Stop(mWaiting);
        mWaiting = Run(Tell(ScriptLocalization.Format(term, more)));
    }

    IEnumerator Tell(string sentence)
    {
        yield return Wait.Until(() => isMainSceneLoaded && readyToProcessDeeplinkFunc());
        QZPopUpManager.Instance?.ShowNotice(sentence);
    }
}
