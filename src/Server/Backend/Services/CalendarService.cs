/*
 * Shows a player's login calendar and pays out the reward that a token stands for. Both methods
 * run inside calls.InGame, which supplies the player's game record, and leave the rules to
 * LoginCalendar. A claim fills a Grant, and the reply is then built from it.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Shows the login calendar and pays its rewards.</summary>
public sealed class CalendarService(Calls calls, LoginCalendar calendar, PlayerMessages messages) : CalendarReward.CalendarRewardBase
{
    public override Task<GetCalendarRewardStatusReply> GetCalendarRewardStatus(GetCalendarRewardStatusRequest request, ServerCallContext context) =>
        calls.InGame<GetCalendarRewardStatusReply>(context, request.PlayerId,
            (call, game) => new() { CalendarRewardStatusList = { calendar.Days(game, call.Now) } });

    public override Task<CalendarRewardClaimReply> CalendarRewardClaim(CalendarRewardClaimRequest request, ServerCallContext context) =>
        calls.InGame<CalendarRewardClaimReply>(context, request.PlayerId, (call, game) =>
        {
            var grant = new Grant();
            var code = calendar.Claim(game, request.Token, call.Now, grant);
            if (code != ErrorCode.Success)
                return Calls.ReplyWith<CalendarRewardClaimReply>(code);
            // Keep this after Claim: a record made earlier couldn't contain what the claim
            // changes.
            return new()
            {
                Rewards = { grant.Shown },
                PlayerGame = messages.OwnRecord(call.Account),
                PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
            };
        });
}
