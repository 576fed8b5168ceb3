/*
 * Turns the match calls of VLGameMatchManager, which gets this client from VLMatchManager, into
 * protobuf requests. StartMatch passes its reply on through the inherited Send. ValidateMatch and
 * EndMatch use Ask instead, since they build their own result types and need a fallback if there
 * is no reply.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Client of the backend's match service.</summary>
public sealed class VLMatchEndClient(ChannelBase channel) : GRPCClientBase
{
    const string kMode = "mode";
    const string kFailed = "Failed";

    readonly Match.MatchClient _matchClient = new(channel);

    public async Task<VLAPIResponse<StartMatchReply>> StartMatch(
        string gameId, string playerId, string? eventId, int gameMode, IReadOnlyDictionary<string, object?>? context)
    {
        var request = new StartMatchRequest { PlayerId = playerId, GameId = gameId, EventId = eventId ?? "" };
        if (VLProtoValue.ToValueDictionary(context) is { } values) request.Context.Add(values);
        // A mode in the context wins, and gameMode only fills the gap: with "mode" = 3 in the
        // context and gameMode = 1, 3 is sent.
        if (!request.Context.ContainsKey(kMode)) request.Context[kMode] = new Value { IntValue = gameMode };
        return await Send(_matchClient.StartMatchAsync, request, (StartMatchReply reply) => reply);
    }

    public async Task<(bool IsValid, string Message)> ValidateMatch(string gameId, string playerId, VLProtoRoundStats round)
    {
        var request = new ValidateMatchRequest { PlayerId = playerId, GameId = gameId };
        request.Stats.Add(round.GetProtoObject().Stats);
        var (reply, _) = await Ask(_matchClient.ValidateMatchAsync, request, VLPlayerClient.GetHeaderMetaData());
        // Without a reply, or with one that lacks a status, the round counts as not valid.
        return reply?.Status is { } status ? (status.Code == ErrorCode.Success, status.Message) : (false, kFailed);
    }

    public async Task<GameEndResponse> EndMatch(
        string gameId, string playerId, string? eventId, string matchId, IEnumerable<VLProtoRoundStats> rounds)
    {
        var request = new VLProtoEndMatchRequest(new EndMatchRequest { EventId = eventId ?? "" }) { gameId = gameId, playerId = playerId, matchId = matchId };
        // Copies the statistics into the request's own messages, so the caller's rounds stay
        // unchanged and can be sent again.
        foreach (var round in rounds) request.AddRoundStat(round);
        var (reply, code) = await Ask(_matchClient.EndMatchAsync, request.GetProtoObject(), VLPlayerClient.GetHeaderMetaData());
        // The code from Ask matters only if there is no reply; otherwise the result comes from the
        // reply itself.
        return reply is null ? new GameEndResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE) : new GameEndResponse(reply);
    }
}
