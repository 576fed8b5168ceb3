/*
 * Writes the details of the reported player into a mail text and hands it to TarselSupportUtils
 * together with the local player's id.
 */
using Client;

namespace Tarsel.Utils;

/// <summary>Opens a mail to the game's support about another player.</summary>
public static class TarselPlayerReportUtils
{
    public static void ReportPlayer(string reportedPlayerId, string? reportedPlayerShortId, string reportedPlayerName, PlayerReportReason reportReason)
    {
        var reason = reportReason == PlayerReportReason.Other ? "Report Player" : reportReason.ToString();
        // The short id is preferred, and the full one is used if it is null or empty.
        var id = string.IsNullOrEmpty(reportedPlayerShortId) ? reportedPlayerId : reportedPlayerShortId;
        TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId, reason,
            $"\n\nReported Player Details :\n\nPlayer Id: {id}\nDisplay Name  : {reportedPlayerName}\nReport reason : {reason}\n        ");
    }
}
