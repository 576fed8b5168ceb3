using Api;

namespace Client;

/// <summary>Shows the theatre's own clips and collects what the server pays for watching. Whoever asks is answered once.</summary>
public sealed class AdManager
{
    static AdManager? sInstance;

    public static AdManager GetInstance() => sInstance ??= new AdManager();

    public bool IsShowingAd { get; private set; }

    /// <summary>A clip can be shown whenever the server is there to pay for it.</summary>
    public bool IsAdAvailable(AdFormatType formatType) => formatType == AdFormatType.Video && !IsShowingAd && Device.Network != Network.None;

    public void ShowAd(AdFormatType formatType, Action<AdStatus> callback)
    {
        if (!IsAdAvailable(formatType))
        {
            callback(AdStatus.FAILED);
            return;
        }
        IsShowingAd = true;
        var data = new PopUp.Data();
        data.Add("callback", (Action<AdStatus>)(status =>
        {
            IsShowingAd = false;
            callback(status);
        }));
        UIManager.Instance.QueuePush(ScreenId.ClipScreenId, data);
    }

    /// <summary>Asks the server first what the clip would pay: nobody watches one for nothing.</summary>
    public void ShowRewardedVideoAdAfterRegisterRequest(WatchAdRequestArgs args)
    {
        if (!IsAdAvailable(AdFormatType.Video))
        {
            Answer(args, AdStatus.FAILED);
            return;
        }
        VLSDKManager.Instance.RegisterWatchAdRequest(args.escrowPlacementId is { Length: > 0 } place ? place : args.placementId, response =>
        {
            if (response is { IsSuccess: true, Response: { } waiting }) ShowRewardedVideoAdWithEscrowId(args with { escrowId = waiting.EscrowId });
            else Answer(args, AdStatus.FAILED);
        });
    }

    /// <summary>For a reward that waits already.</summary>
    public void ShowRewardedVideoAdWithEscrowId(WatchAdRequestArgs args)
    {
        if (args.escrowId.Length == 0)
        {
            Answer(args, AdStatus.FAILED);
            return;
        }
        ShowAd(AdFormatType.Video, status =>
        {
            Tarsel.Analytics.GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters(status == AdStatus.SUCCESS ? "adCompleted" : "adSkipped",
                new() { ["adPoint"] = args.placementId, ["adType"] = "Video" });
            if (status == AdStatus.SUCCESS) ClaimReward(args);
            else Answer(args, status);
        });
    }

    void ClaimReward(WatchAdRequestArgs args) => VLSDKManager.Instance.ClaimEscrow(args.escrowId, response =>
        Answer(args, response.IsSuccess ? AdStatus.SUCCESS : AdStatus.FAILED, response.Response));

    static void Answer(WatchAdRequestArgs args, AdStatus status, IReadOnlyList<Reward>? rewards = null) =>
        args.callback?.Invoke(new AdWatchResponse(status, args.placementId, rewards));
}
