using System.Globalization;
using Tarsel.Core;

namespace Client;

/// <summary>Sends words, links and pictures to people who may not have the game yet: by the clipboard, by mail or as a file.</summary>
public static class VLShareUtility
{
    const float kToldFor = 0.8f;
    const string kAttached = "Image.png";

    /// <summary>Made once, by the code and the road that they tell of.</summary>
    static readonly PlayerOwned<Dictionary<(string Code, int Purpose), string>> cachedShareUrl = new(() => []);

    /// <summary>An invitation into the game; with a code its sender is rewarded.</summary>
    public static void GetShareLink(SocialMediaShareSource shareSource, Action<bool, string> callback, string? referCodeKey = null, int purpose = 0)
    {
        var wanted = (referCodeKey ?? "", purpose);
        if (cachedShareUrl.Value.GetValueOrDefault(wanted) is { } known)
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
            if (success) cachedShareUrl.Value[wanted] = text;
            callback(success, text);
        });
    }

    /// <summary>The callback hears the success, the message, its subject and the picture that goes along.</summary>
    public static void GetShareMessage(Action<bool, string, string, string> callback) =>
        GetShareLink(SocialMediaShareSource.Others, (success, text) => callback(success,
            ScriptLocalization.Format("Have you played this game yet? Let's play!\n\n {0} ", text),
            ScriptLocalization.Format("Let's play {0}!", QZ.QZConstants.AppName),
            GameSettingsManager.ConfigDetails.GetInviteSetting("default")?.ImageUrl ?? ""));

    /// <summary>Into the event, or into the game as a whole where nothing was written for it.</summary>
    public static void ShareInvite(string eventId)
    {
        if (GameSettingsManager.ConfigDetails.GetInviteSetting(eventId) is { } invite) ShareGameEventInvite(invite);
        else ShareDefaultInvite();
    }

    /// <summary>Tells friends about an event in the words that were written for it.</summary>
    public static void ShareGameEventInvite(InviteSetting invite) => ShareOnceMade(tell => GetShareLink(SocialMediaShareSource.Others, (success, link) =>
        tell(success, string.Format(CultureInfo.InvariantCulture, invite.MessageFormat, link), invite.Subject, invite.GetImageUrlForSharing())));

    public static void ShareDefaultInvite() => ShareOnceMade(GetShareMessage);

    /// <summary>Invites somebody who wins the player a reward when he comes. The callback hears whether it was shared.</summary>
    public static void ShareReferral(InviteSetting invite, SocialMediaShareSource source, Action<bool>? callback) =>
        GameManager.GetInstance().referralManager!.GetReferralShareLink(new(ReferralType.FriendInvite, source, (success, link) =>
        {
            var message = string.Format(CultureInfo.InvariantCulture, invite.MessageFormat, link);
            if (success) Share(GetSocialMediaShareType(source), source, invite.Subject, message, invite.GetImageUrlForSharing(), callback);
            else callback?.Invoke(Tell("Failed to share"));
        }));

    static void ShareOnceMade(Action<Action<bool, string, string, string>> make)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        make((success, message, subject, picture) =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (success) Share(SocialMediaShareType.ShareImage, SocialMediaShareSource.Others, subject, message, picture, null);
            else Tell("Failed to share");
        });
    }

    /// <summary>Shares in the way that the player chose. The callback always comes, with false if nothing was shared.</summary>
    public static void Share(SocialMediaShareType shareType, SocialMediaShareSource shareSource, string subject, string message, string imgUrl,
        Action<bool>? callback)
    {
        bool takesPicture = shareType == SocialMediaShareType.ShareImage
            || (shareType == SocialMediaShareType.General && shareSource is SocialMediaShareSource.Whatsapp or SocialMediaShareSource.Others);
        if (!DoesShareSourceExist(shareSource)) callback?.Invoke(Tell("NO_MAIL_PROGRAM"));
        else ShareImage(shareSource, subject, message, takesPicture ? imgUrl : "", callback);
    }

    /// <summary>Where somebody looks at pictures, the picture is what counts.</summary>
    public static SocialMediaShareType GetSocialMediaShareType(SocialMediaShareSource media) =>
        media == SocialMediaShareSource.Instagram ? SocialMediaShareType.ShareImage : SocialMediaShareType.General;

    /// <summary>Whether this computer can share so: there is always a clipboard and a place for pictures, but not always a mail program.</summary>
    public static bool DoesShareSourceExist(SocialMediaShareSource shareSource) =>
        shareSource is SocialMediaShareSource.CopyLink or SocialMediaShareSource.Instagram || Mail.Exists;

    /// <param name="imgUrl">One of the game's own pictures or one from the web; without it only the text is shared.</param>
    public static void ShareImage(SocialMediaShareSource shareSource, string subject, string text, string imgUrl, Action<bool>? callback)
    {
        if (imgUrl.Length == 0)
            callback?.Invoke(Share(shareSource, subject, text, "", null));
        else if (!IconManager.IsOnTheWeb(imgUrl))
            LoadStreamingAssetImage(imgUrl, picture => callback?.Invoke(Share(shareSource, subject, text, imgUrl, picture)));
        else
            FileDownloader.DownloadFile($"{Util.SHA1Encode(imgUrl)}.jpeg", imgUrl, FileType.Image, (success, file, picture) =>
                callback?.Invoke(success ? Share(shareSource, subject, text, file, (Texture?)picture) : Tell("Failed to share")));
    }

    /// <summary>The callback gets a picture of the game's own, or null.</summary>
    public static void LoadStreamingAssetImage(string filePath, Action<Texture?> onTextureFetched) =>
        FileDownloader.DownloadFile(filePath, filePath, FileType.Image, (_, _, picture) =>
            onTextureFetched(picture is Sprite drawn ? Texture.Read(drawn.ToPng()) : null));

    public static bool CopyText(string text)
    {
        Device.Clipboard = text;
        QZPopUpManager.Instance?.ShowFadingPopup(QZ_UI_Screen_Strings.COPIED, kToldFor);
        return true;
    }

    static bool Share(SocialMediaShareSource shareSource, string subject, string text, string filePath, Texture? texture) => shareSource switch
    {
        SocialMediaShareSource.CopyLink => CopyText(text),
        SocialMediaShareSource.Instagram when texture != null => Keep(texture, filePath),
        _ => Mail.Write(subject, text, texture is null ? "" : Write(texture, Path.Combine(Files.Cache, kAttached))) || Tell("NO_MAIL_PROGRAM"),
    };

    /// <summary>Lays the picture where the player keeps his pictures.</summary>
    static bool Keep(Texture picture, string name)
    {
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        var file = Write(picture, Path.Combine(
            folder is { Length: > 0 } && Directory.Exists(folder) ? folder : Files.Data, $"quorrels-{Path.GetFileNameWithoutExtension(name)}.png"));
        if (file == "") return Tell("PICTURE_NOT_SAVED");
        // a long path can't be broken anywhere else
        var place = $"{Path.GetDirectoryName(file)}{Path.DirectorySeparatorChar}\n{Path.GetFileName(file)}";
        QZPopUpManager.Instance?.ShowGoodNews(string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("PICTURE_SAVED"), Label.Escape(place)));
        return true;
    }

    /// <summary>The file, or nothing if there is no room for it.</summary>
    static string Write(Texture picture, string file)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, picture.ToPng());
            return file;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    static bool Tell(string term)
    {
        QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get(term));
        return false;
    }
}
