using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Tells how a match ended for me.</summary>
public interface IGameAnalyticsHandler
{
    void SendMatchSummaryEvent(QZPlayerMatchLeaveReason leaveReason, MatchStatus matchStatus,
        ErrorCode errorCode = ErrorCode.NONE, Dictionary<string, object?>? parameters = null);
}
