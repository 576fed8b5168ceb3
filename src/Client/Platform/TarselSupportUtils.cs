using Client;
using QZ;

namespace Tarsel.Utils;

/// <summary>Opens an email to the game's support, with data that helps to find the problem.</summary>
public static class TarselSupportUtils
{
    public const string supportEmail = "support@quorrels.example";

    public static void ShowEmailCompose(string toAddress, string subject, string text)
    {
        bool isMailOpen = Mail.Write(subject, text, to: toAddress);
        if (isMailOpen || QZPopUpManager.Instance is not { } popUps) return;
        string notice = CopyAddress(toAddress);
        popUps.ShowNotice(notice);
    }

    /// <summary>For players without a mail program: copies the address to the clipboard, and returns the message that says so.</summary>
    public static string CopyAddress(string address)
    {
        Device.Clipboard = address;
        return ScriptLocalization.Format("NO_MAIL_TO", address);
    }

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
        // The player writes in the empty lines at the top.
        var text = "\n\n\n\n\n\t\t" + string.Join("\n\t\t", diagnosis);
        if (additionalMessage != "") text += "\n" + additionalMessage;
        var subject = $"{QZConstants.AppName} Support";
        if (titleContext != "") subject += $" : {titleContext}";
        ShowEmailCompose(supportEmail, subject, text);
    }
}
