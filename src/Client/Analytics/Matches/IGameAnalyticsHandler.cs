using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Logs how a match ended for the player.</summary>
public interface IGameAnalyticsHandler
{
    void SendMatchSummaryEvent(QZPlayerMatchLeaveReason leaveReason, MatchStatus matchStatus,
        ErrorCode errorCode = ErrorCode.NONE, Dictionary<string, object?>? parameters = null);
}
