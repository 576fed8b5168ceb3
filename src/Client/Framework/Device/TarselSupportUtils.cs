/*
 * Composes a support mail with the player's id and facts about game and device, and hands it as a
 * mailto link to Web.Open, so the player can still edit it before sending.
 */
using QZ;

namespace Tarsel.Utils;

/// <summary>Opens a mail to the game's support, with what helps them to help.</summary>
public static class TarselSupportUtils
{
    public const string supportEmail = "support@quorrels.example";

    /// <summary>
    /// Subject and text are escaped, because a raw "&amp;" or line break would end or garble the
    /// field. The address goes in unchanged.
    /// </summary>
    public static void ShowEmailCompose(string toAddress, string subject, string text) =>
        Web.Open($"mailto:{toAddress}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(text)}");

    public static void SendSupportRequest(string playerId, string titleContext = "", string additionalMessage = "")
    {
        string[] diagnosis =
        [
            "The following is some diagnostic information for us to better assist you.",
            $"Player Id: {playerId}",
            $"UTC TIME : {Clock.Utc}",
            $"Game : {QZConstants.AppName}",
            $"Version : {TarselBuildInfo.GetVersionDisplayString()}",
            $"Device Model : {Device.Model}",
            $"Did : {Device.Id}",
            $"Graphics Memory Size : {Device.GraphicsMemory}",
            $"Operating System : {Device.System}",
            $"System Memory Size : {Device.Memory}",
        ];
        // The leading line breaks leave room to write above the diagnosis; an additional message
        // goes below it.
        var text = "\n\n\n\n\n\t\t" + string.Join("\n\t\t", diagnosis) + (additionalMessage == "" ? "" : "\n" + additionalMessage);
        var subject = $"{QZConstants.AppName} Support";
        ShowEmailCompose(supportEmail, titleContext == "" ? subject : $"{subject} : {titleContext}", text);
    }
}
