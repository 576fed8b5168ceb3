using Api;

namespace Client;

/// <summary>Shows ads and claims the rewards that the server pays for watching them. Each callback is called exactly once.</summary>
public sealed class AdManager : IAProviderEvents
{
    const int kSecondsPerDay = 86400;
    const string kAllProviders = "";

    static AdManager? sInstance;

    readonly Dictionary<string, IAdProvider> adProviders = [];

    /// <summary>Placements for which the server has refused a reward, with the end of that day in Unix seconds.</summary>
    readonly PlayerOwned<Dictionary<string, long>> mUsedUp = new(() => []);

    AdSettingsManager? adSettingsManager;
    IAdAnalytics? adAnalytics;
    IADDisplayCheck? adDisplayCheck;
    IAdProvider? currentAdProvider;
    bool mIsRegistering;
    string uiName = "", uiLocation = "";

    public AdManager() => AdSettingsEvent.OnAdSettingsChanged += OnAdSettingsChanged;

    public static AdManager GetInstance() => sInstance ??= new AdManager();

    public bool IsShowingAd => currentAdProvider != null;
    public bool IsAdsEnabled { get; private set; }
    public AdTestMode TestMode { get; private set; }

    IEnumerable<IAdProvider> ActiveProviders => adProviders.Values.Where(provider => provider.IsActive).OrderBy(provider => provider.Priority);

    /// <summary>True if ads are enabled and the device has a network. Without one, the server can't pay for an ad.</summary>
    bool IsReady => IsAdsEnabled && Device.Network != Network.None;

    public void Init(AdManagerInitArgs initArgs)
    {
        (adSettingsManager, adAnalytics, adDisplayCheck) = initArgs;
        IsAdsEnabled = true;
        OnAdSettingsChanged();
    }

    /// <summary>Whether this kind of ad may be shown at all. <see cref="IsAdAvailable"/> tells whether an ad is ready.</summary>
    public bool CanShowAd(AdFormatType formatType)
    {
        if (!IsAdsEnabled || adDisplayCheck?.CanShow(formatType) != true) return false;
        // Without providers no ad is ready, but none is forbidden either.
        return adProviders.Count == 0 || ActiveProviders.Any(provider => provider.IsAdFormatActive(formatType));
    }

    public bool IsAdAvailable(AdFormatType formatType, string placementId) =>
        IsReady && !IsUsedUp(placementId) && ProviderFor(formatType, placementId) != null;

    /// <summary>Whether the server has refused a reward for the placement today, usually because of a daily limit.</summary>
    public bool IsUsedUp(string placementId) => mUsedUp.Value.GetValueOrDefault(placementId) > VLSDKManager.ServerTimestamp;

    public bool IsAdAvailableForProvider(AdFormatType formatType, string providerId, string placementId) =>
        IsAdsEnabled && adProviders.GetValueOrDefault(providerId) is { IsActive: true } provider && provider.HasAdLoaded(formatType, placementId);

    /// <summary>Makes each active provider load an ad if it has none ready.</summary>
    public void LoadAd(AdFormatType formatType, string placementId)
    {
        if (!IsAdsEnabled) return;
        foreach (var provider in ActiveProviders.Where(provider => !provider.HasAdLoaded(formatType, placementId)).ToList())
            provider.LoadAd(formatType, placementId);
    }

    public void ShowAd(AdFormatType formatType, WatchAdRequestArgs watchAdRequestArgs, Action<AdStatus>? callback, AdTestMode testMode = AdTestMode.Off)
    {
        uiName = watchAdRequestArgs.uiName;
        uiLocation = watchAdRequestArgs.uiLocation;
        bool canShow = IsReady && !IsShowingAd && CanShowAd(formatType);
        if (!canShow || ProviderFor(formatType, watchAdRequestArgs.placementId) is not { } provider)
        {
            callback?.Invoke(AdStatus.FAILED);
            return;
        }
        currentAdProvider = provider;
        provider.ShowAd(formatType, watchAdRequestArgs.placementId, OnEnded, testMode);

        void OnEnded(AdStatus status)
        {
            OnAdDone();
            callback?.Invoke(status);
        }
    }

    public void SwitchTestMode() => TestMode = TestMode switch
    {
        AdTestMode.Off => AdTestMode.AlwaysFail,
        AdTestMode.AlwaysFail => AdTestMode.AlwaysSkip,
        _ => AdTestMode.Off,
    };

    public void CloseAd() => currentAdProvider?.CloseAd();

    /// <summary>Registers a reward with the server, then shows the ad. Without a reward no ad is shown.</summary>
    /// <remarks>While another ad is requested or shown, the new request is reported as skipped. Otherwise the server might drop the first reward.</remarks>
    public void ShowRewardedVideoAdAfterRegisterRequest(WatchAdRequestArgs args)
    {
        if (mIsRegistering || IsShowingAd)
        {
            args.callback?.Invoke(Failed(args.placementId) with { adStatus = AdStatus.SKIPPED });
            return;
        }
        if (!IsReady)
        {
            args.callback?.Invoke(Failed(args.placementId));
            return;
        }
        string payingPlacement = args.escrowPlacementId.Length > 0 ? args.escrowPlacementId : args.placementId;
        mIsRegistering = true;
        VLSDKManager.Instance.RegisterWatchAdRequest(payingPlacement, response =>
        {
            mIsRegistering = false;
            if (response is { IsSuccess: true, Response: { } waiting })
            {
                ShowVideoAdWithEscrowId(args with { escrowId = waiting.EscrowId }, [.. waiting.Rewards]);
                return;
            }
            if (response.Status == ErrorCode.PlayerClaimescrowNoRewards) MarkUsedUpToday(payingPlacement);
            args.callback?.Invoke(Failed(args.placementId));
        });
    }

    /// <summary>Shows an ad for a reward that the server already holds. Fails if the server no longer holds it.</summary>
    public void ShowRewardedVideoAdWithEscrowId(WatchAdRequestArgs args)
    {
        if (IsReady) VLSDKManager.Instance.GetEscrows(OnEscrowsFetched);
        else Fail();

        void OnEscrowsFetched(VLAPIResponse<List<EscrowEntry>> response)
        {
            var held = response.Response?.Find(entry => entry.EscrowId == args.escrowId);
            if (held?.Rewards is { } rewards) ShowVideoAdWithEscrowId(args, [.. rewards]);
            else Fail();
        }

        void Fail() => args.callback?.Invoke(Failed(args.placementId) with { purpose = args.purpose });
    }

    public void ShowVideoAdWithEscrowId(WatchAdRequestArgs args, List<Reward>? rewards) => ShowAd(AdFormatType.Video, args, status =>
    {
        var details = status == AdStatus.SUCCESS
            ? new AdWatchResponse(status, args.escrowId, args.placementId, rewards, args.purpose)
            : new AdWatchResponse(status, adWatchToken: "", args.placementId, rewards: null, args.purpose);
        if (args.autoClaimReward) ClaimReward(details, args.callback);
        else args.callback?.Invoke(details);
    });

    public void ClaimReward(AdWatchResponse details, Action<AdWatchResponse>? callback)
    {
        if (details.adStatus != AdStatus.SUCCESS || details.adWatchToken.Length == 0)
        {
            var status = details.adStatus == AdStatus.SKIPPED ? AdStatus.SKIPPED : AdStatus.FAILED;
            callback?.Invoke(Failed(details.placementId) with { adStatus = status });
            return;
        }
        Claim(details.adWatchToken, response =>
        {
            if (response.IsSuccess) Answer(response.Response ?? []);
            else if (response.Status == ErrorCode.UnknownError) VLSDKManager.Instance.GetEscrows(OnEscrowsFetched);
            else Answer(paid: null);
        });

        // If only the response to the claim was lost, the server no longer holds the reward.
        void OnEscrowsFetched(VLAPIResponse<List<EscrowEntry>> response)
        {
            bool isPaid = response is { IsSuccess: true, Response: { } held } && !held.Exists(entry => entry.EscrowId == details.adWatchToken);
            if (isPaid) Answer(details.rewards ?? []);
            else Answer(paid: null);
        }

        // The purpose is only needed for the log and isn't passed on.
        void Answer(IReadOnlyList<Reward>? paid)
        {
            callback?.Invoke(paid != null ? details with { rewards = paid, purpose = "" } : Failed(details.placementId));
            if (paid is { Count: > 0 }) LogAdTransaction(details.placementId, [.. paid], details.purpose);
        }
    }

    public void ClaimUnlockRewardForAd(string placementId, string escrowId, string purpose, Action<VLAPIResponse<List<Reward>>>? callback) =>
        Claim(escrowId, response =>
        {
            if (response.IsSuccess) LogAdTransaction(placementId, response.Response ?? [], purpose);
            callback?.Invoke(response);
        });

    public void LogAdTransaction(string placementId, List<Reward> rewards, string purpose) => adAnalytics?.LogAdTransaction(placementId, rewards, purpose);

    public void LogAdEvent(AdLogArgs args) => adAnalytics?.LogAdEvent(args);

    public void OnAdLoadFailed(AdFormatType adFormatType, IAdProvider provider, string placementId, string error) =>
        LogAdEvent(LogArgsFor(AdEventType.Request, adFormatType, provider, placementId) with { error = error });

    public void OnAdShowRequested(AdFormatType adFormatType, IAdProvider provider, string placementId) =>
        LogAdEvent(LogArgsFor(AdEventType.Request, adFormatType, provider, placementId));

    public void OnAdShowSuccess(AdFormatType adFormatType, IAdProvider provider, string placementId) =>
        LogAdEvent(LogArgsFor(AdEventType.Show, adFormatType, provider, placementId) with { uiName = uiName, uiLocation = uiLocation });

    public void OnAdShowFailed(AdFormatType adFormatType, IAdProvider provider, string placementId, string error) =>
        LogAdEvent(LogArgsFor(AdEventType.Show, adFormatType, provider, placementId) with { error = error, uiName = uiName, uiLocation = uiLocation });

    public void OnAdShowCompleted(AdFormatType adFormatType, IAdProvider provider, string placementId) =>
        LogAdEvent(LogArgsFor(AdEventType.Completed, adFormatType, provider, placementId));
    public void OnAdSkipped(AdFormatType adFormatType, IAdProvider provider, string placementId) =>
        LogAdEvent(LogArgsFor(AdEventType.Skipped, adFormatType, provider, placementId));

    /// <summary>Loads the next ad, so that it is ready when it is requested.</summary>
    public void OnAdClosed(AdFormatType adFormatType, IAdProvider provider, string placementId) => LoadAd(adFormatType, placementId);
    public void OnAdAvailable(AdFormatType adFormatType, IAdProvider provider, bool isAvailable) =>
        AdEventCallbacks.OnAdAvailable?.Invoke(adFormatType, provider.Id, isAvailable);

    /// <summary>Claims a reward, and tries once more if there was no response. The server pays it only once.</summary>
    static void Claim(string escrowId, Action<VLAPIResponse<List<Reward>>> callback)
    {
        VLSDKManager.Instance.ClaimEscrow(escrowId, first =>
        {
            if (first.Status == ErrorCode.UnknownError) VLSDKManager.Instance.ClaimEscrow(escrowId, second => OnClaimedAgain(first, second));
            else callback(first);
        });

        // If the reward is gone, the first attempt may have paid it. The caller then receives the first error, and can check whether the reward was paid.
        void OnClaimedAgain(VLAPIResponse<List<Reward>> first, VLAPIResponse<List<Reward>> second)
        {
            bool isGone = second.Status == ErrorCode.PlayerClaimescrowNotFound;
            callback(isGone ? first : second);
        }
    }

    void OnAdDone() => currentAdProvider = null;

    void MarkUsedUpToday(string placement)
    {
        long today = VLSDKManager.ServerTimestamp / kSecondsPerDay;
        mUsedUp.Value[placement] = (today + 1) * kSecondsPerDay;
        bool isAvailable = false;
        AdEventCallbacks.OnAdAvailable?.Invoke(AdFormatType.Video, kAllProviders, isAvailable);
    }

    void OnAdSettingsChanged()
    {
        foreach (var setting in adSettingsManager?.GetAdProviderSettings() ?? [])
        {
            if (!adProviders.ContainsKey(setting.Id) && AdProvider.GetAdProvider(setting) is { } provider) adProviders.Add(setting.Id, provider);
            adProviders.GetValueOrDefault(setting.Id)?.Init(setting, this);
        }
    }

    IAdProvider? ProviderFor(AdFormatType formatType, string placementId) =>
        ActiveProviders.FirstOrDefault(provider => provider.HasAdLoaded(formatType, placementId));

    static AdLogArgs LogArgsFor(AdEventType eventType, AdFormatType format, IAdProvider provider, string placementId) =>
        new(eventType, format, placementId, provider.Id, provider.Version);
    static AdWatchResponse Failed(string placementId) => new(AdStatus.FAILED, adWatchToken: "", placementId);
}
