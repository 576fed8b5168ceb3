/*
 * Turns the two calls of the calendar service into tasks with results the client can use. A status
 * reply becomes a list of day records, and a claim reply becomes a ClaimResponse that also holds
 * the token of the claim. VLCalendarManager starts these tasks and passes their results to
 * callbacks.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's login calendar service.</summary>
public sealed class VLCalendarClient(ChannelBase channel) : GRPCClientBase
{
    readonly CalendarReward.CalendarRewardClient _calendarClient = new(channel);

    /// <summary>
    /// The day number is the entry's position in the reply, so the third entry gets TimeUnit 2.
    /// Filtering or sorting before Select would shift the numbers.
    /// </summary>
    public Task<VLAPIResponse<List<VLCalendarRewardStatus>>> GetCalendarRewardStatus(string gameId, string playerId, string calendarType) =>
        Send(_calendarClient.GetCalendarRewardStatusAsync,
            new GetCalendarRewardStatusRequest { PlayerId = playerId, GameId = gameId, CalendarType = calendarType },
            reply => reply.CalendarRewardStatusList.Select((entry, day) => new VLCalendarRewardStatus(entry, day)).ToList());

    public async Task<ClaimResponse> ClaimCalendarReward(string gameId, string playerId, string calendarType, string token)
    {
        var (reply, code) = await Ask(_calendarClient.CalendarRewardClaimAsync,
            new CalendarRewardClaimRequest
            {
                PlayerId = playerId,
                GameId = gameId,
                CalendarType = calendarType,
                Token = token,
            }, VLPlayerClient.GetHeaderMetaData());
        // The response still carries the token here, with the code from Ask and a generic message.
        if (reply is null)
            return new ClaimResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE, token);
        return new ClaimResponse(token, StatusOf(reply))
        {
            Rewards = [.. reply.Rewards],
            PlayerGame = reply.PlayerGame is { } record ? new VLProtoPlayerGame(record, reply.PlayerGameEncrypted) : null,
        };
    }
}
