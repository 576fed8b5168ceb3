/*
 * Holds the one object through which the client reads calendars and claims rewards. Init has to
 * run before Instance is read, and another Init replaces the object. Requests start a task of
 * VLCalendarClient and hand it to VLSDKManager.Answer together with what should happen to the
 * response.
 */
using Grpc.Core;

namespace Client;

/// <summary>Fetches login calendars and claims their rewards on the server.</summary>
public sealed class VLCalendarManager
{
    static VLCalendarManager? _instance;

    readonly VLCalendarClient _calendarClient;
    readonly Action<VLPlayerGame> onPlayerGameUpdate;

    VLCalendarManager(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        _calendarClient = new VLCalendarClient(channel);
        onPlayerGameUpdate = onUpdate;
    }

    public static VLCalendarManager Instance => _instance ?? throw new InvalidOperationException("There is no calendar before the game has started");

    public static void Init(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) => _instance = new VLCalendarManager(channel, onPlayerGameUpdate);

    public void GetCalendarRewardStatus(string gameId, string playerId, string calendarType, Action<VLAPIResponse<List<VLCalendarRewardStatus>>>? callback) =>
        VLSDKManager.Answer(_calendarClient.GetCalendarRewardStatus(gameId, playerId, calendarType), callback);

    public void ClaimCalendarReward(string gameId, string playerId, string calendarType, string token, Action<ClaimResponse>? callback) =>
        VLSDKManager.Answer(_calendarClient.ClaimCalendarReward(gameId, playerId, calendarType, token), response =>
        {
            // The player record goes out before the callback runs, so the callback comes after the
            // update. A failed claim, or one without a record, skips this step but still reaches
            // the callback.
            if (response is { IsSuccess: true, PlayerGame: { } record }) onPlayerGameUpdate(record);
            callback?.Invoke(response);
        });
}
