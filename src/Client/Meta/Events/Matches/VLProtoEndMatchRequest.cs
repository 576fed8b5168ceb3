/*
 * Keeps an EndMatchRequest message and a list of round wrappers in step. The ids live only in the
 * message, while rounds added through the inherited AddRoundStat reach both by way of Append.
 */
using Api;
using Client;

namespace VelMora.Core.Models;

/// <summary>An end-of-match request that writes its data to a protobuf message.</summary>
public sealed class VLProtoEndMatchRequest(EndMatchRequest request) : VLEndMatchRequest
{
    readonly EndMatchRequest _requestProto = request;
    List<VLRoundStats>? _roundStats;

    public override string gameId { get => _requestProto.GameId; set => _requestProto.GameId = value; }
    public override string playerId { get => _requestProto.PlayerId; set => _requestProto.PlayerId = value; }
    public override string matchId { get => _requestProto.MatchId; set => _requestProto.MatchId = value; }
    /// <summary>
    /// Built from the message on first use and then kept, so rounds must be added through Append to
    /// appear in both.
    /// </summary>
    public override List<VLRoundStats> roundStats => _roundStats ??= [.. _requestProto.RoundStats.Select(round => new VLProtoRoundStats(round))];

    public EndMatchRequest GetProtoObject() => _requestProto;

    protected override void Append(VLRoundStats round)
    {
        var own = new VLProtoRoundStats(round.roundId);
        own.SetStats(round.stats);
        base.Append(own);
        // The message holds the same RoundStats object as the wrapper, so later changes to the
        // round's statistics are sent too.
        _requestProto.RoundStats.Add(own.GetProtoObject());
    }
}
