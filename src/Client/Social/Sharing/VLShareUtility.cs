using System.Globalization;
using Tarsel.Core;

namespace Client;

/// <summary>Sends words, links and pictures to people who may not have the game yet: by the clipboard, by mail or as a file.</summary>
public static class VLShareUtility
{
    const float kToldFor = 0.8f;

    /// <summary>Made once, by the code and the road that they tell of.</summary>
    static readonly Dictionary<(string Code, int Purpose), string> cachedShareUrls = [];

    /// <summary>An invitation into the game; with a code its sender is rewarded.</summary>
    public static void GetShareLink(SocialMediaShareSource shareSource, Action<bool, string> callback, string? referCodeKey = null, int purpose = 0)
    {
        var wanted = (referCodeKey ?? "", purpose);
        if (cachedShareUrls.GetValueOrDefault(wanted) is { } known)
        {
            callback(true, known);
            return;
        }
        var link = new Dictionary<string, object?>
        {
            [DeeplinkConstants.ViewNameKey] = QZDeeplinkConstants.HomeView,
            [DeeplinkConstants.AdditionalDataKey] = new Dictionary<string, object?> { ["link_source"] = shareSource.ToString() },
            [DeeplinkConstants.ReferCodeKey] = referCodeKey,
            [DeeplinkConstants.InvitePurpose] = purpose,
        };
        QZShareUtility.GetShareLink(link, null, (success, text) =>
        {
            if (success) cachedShareUrls[wanted] = text;
            callback(success, text);
        });
    }

    /// <summary>The callback hears the success, the message and its subject.</summary>
    public static void GetShareMessage(Action<bool, string, string> callback) =>
        GetShareLink(SocialMediaShareSource.Others, (success, text) => callback(success,
        ScriptLocalization.Format("Have you played this game yet? Let's play!\n\n {0} ", text),
            ScriptLocalization.Format("Let's play {0}!", QZ.QZConstants.AppName)));

    /// <summary>Tells friends about an event in the words that were written for it.</summary>
    public static void ShareGameEventInvite(InviteSetting invite) => ShareOnceMade(tell => GetShareLink(SocialMediaShareSource.Others, (success, link) =>
        tell(success, string.Format(CultureInfo.InvariantCulture, invite.MessageFormat, link), invite.Subject, invite.GetImageUrlForSharing())));

    public static void ShareDefaultInvite() =>
        ShareOnceMade(tell => GetShareMessage((success, message, subject) => tell(success, message, subject, "")));

    static void ShareOnceMade(Action<Action<bool, string, string, string>> make)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        make((success, message, subject, picture) =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (success) Share(SocialMediaShareSource.Others, subject, message, picture, null);
            else Tell("Failed to share");
        });
    }

    /// <summary>Shares in the way that the player chose. The callback always comes, with false if nothing was shared.</summary>
    public static void Share(SocialMediaShareSource shareSource, string subject, string message, string imgUrl, Action<bool>? callback)
    {
        bool isDone = shareSource switch
        {
            SocialMediaShareSource.CopyLink => CopyText(message),
            SocialMediaShareSource.Instagram => SharePicture(imgUrl),
            _ => Web.Open($"mailto:?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(message)}") || Tell("NO_MAIL_PROGRAM"),
        };
        callback?.Invoke(isDone);
    }

    public static bool CopyText(string text)
    {
        Device.Clipboard = text;
        QZPopUpManager.Instance?.ShowFadingPopup(QZ_UI_Screen_Strings.COPIED, kToldFor);
        return true;
    }

    /// <summary>Lays the picture where the player keeps his pictures.</summary>
    static bool SharePicture(string name)
    {
        if (Content.Get<Sprite>(name)?.ToPng() is not { } picture) return false;
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        var file = Path.Combine(folder is { Length: > 0 } && Directory.Exists(folder) ? folder : Files.Data, $"quorrels-{Path.GetFileName(name)}.png");
        try
        {
            File.WriteAllBytes(file, picture);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return Tell("PICTURE_NOT_SAVED");
        }
        // a long path can't be broken anywhere else
        var place = $"{Path.GetDirectoryName(file)}{Path.DirectorySeparatorChar}\n{Path.GetFileName(file)}";
        QZPopUpManager.Instance?.ShowNotice(string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("PICTURE_SAVED"), Label.Escape(place)));
        return true;
    }

    static bool Tell(string term)
    {
        QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get(term));
        return false;
    }
}
