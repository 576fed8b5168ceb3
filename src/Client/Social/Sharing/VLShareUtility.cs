using System.Globalization;
using Tarsel.Core;

namespace Client;

/// <summary>Shares texts, links and images with people who may not have the game yet: by clipboard, by mail or as a file.</summary>
public static class VLShareUtility
{
    const float kNoticeTime = 0.8f;
    const string kAttachmentName = "Image.png";

    /// <summary>Links that have been created, by referral code and purpose.</summary>
    static readonly PlayerOwned<Dictionary<(string Code, int Purpose), string>> cachedShareUrl = new(() => []);

    /// <summary>Creates a link that invites to the game. With a referral code, the sender can get a reward when somebody joins through the link.</summary>
    public static void GetShareLink(SocialMediaShareSource shareSource, Action<bool, string> callback, string? referCodeKey = null, int purpose = 0)
    {
        var key = (referCodeKey ?? "", purpose);
        if (cachedShareUrl.Value.GetValueOrDefault(key) is { } known)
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
        QZShareUtility.GetShareLink(link, preRegDataDict: null, (success, text) =>
        {
            if (success) cachedShareUrl.Value[key] = text;
            callback(success, text);
        });
    }

    /// <summary>
    /// Creates a message with a link to the game. The callback receives whether that succeeded, the text, its subject and an image's address.
    /// </summary>
    public static void GetShareMessage(Action<bool, string, string, string> callback) =>
        GetShareLink(SocialMediaShareSource.Others, (success, link) =>
        {
            var message = ScriptLocalization.Format("Have you played this game yet? Let's play!\n\n {0} ", link);
            var subject = ScriptLocalization.Format("Let's play {0}!", QZ.QZConstants.AppName);
            var image = GameSettingsManager.ConfigDetails.GetInviteSetting("default")?.ImageUrl ?? "";
            callback(success, message, subject, image);
        });

    /// <summary>Shares an invitation to an event, or to the game if there is no text for the event.</summary>
    public static void ShareInvite(string eventId)
    {
        if (GameSettingsManager.ConfigDetails.GetInviteSetting(eventId) is { } invite) ShareGameEventInvite(invite);
        else ShareDefaultInvite();
    }

    public static void ShareGameEventInvite(InviteSetting invite)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        GetEventMessage(invite, ShareInvitation);
    }

    /// <summary>Creates the message of an invitation to an event. The callback receives the same values as in <see cref="GetShareMessage"/>.</summary>
    static void GetEventMessage(InviteSetting invite, Action<bool, string, string, string> callback) =>
        GetShareLink(SocialMediaShareSource.Others, (success, link) =>
        {
            var message = string.Format(CultureInfo.InvariantCulture, invite.MessageFormat, link);
            callback(success, message, invite.Subject, invite.GetImageUrlForSharing());
        });

    public static void ShareDefaultInvite()
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        GetShareMessage(ShareInvitation);
    }

    /// <summary>Called when the message of an invitation has been created, or couldn't be. Closes the loading screen and shares the message.</summary>
    static void ShareInvitation(bool success, string message, string subject, string imageUrl)
    {
        UIManager.Instance.PopLoadingScreen();
        if (success) Share(SocialMediaShareType.ShareImage, SocialMediaShareSource.Others, subject, message, imageUrl, callback: null);
        else ShowFailure("Failed to share");
    }

    /// <summary>Shares the player's referral link. The callback gets true if it was shared.</summary>
    public static void ShareReferral(InviteSetting invite, SocialMediaShareSource source, Action<bool>? callback) =>
        GameManager.GetInstance().referralManager!.GetReferralShareLink(new(ReferralType.FriendInvite, source, (success, link) =>
        {
            var message = string.Format(CultureInfo.InvariantCulture, invite.MessageFormat, link);
            if (success) Share(GetSocialMediaShareType(source), source, invite.Subject, message, invite.GetImageUrlForSharing(), callback);
            else Fail("Failed to share", callback);
        }));

    /// <summary>Shares a message. The callback gets false if nothing was shared.</summary>
    public static void Share(SocialMediaShareType shareType, SocialMediaShareSource shareSource, string subject, string message, string imgUrl,
        Action<bool>? callback)
    {
        bool canAddImage = shareSource is SocialMediaShareSource.Whatsapp or SocialMediaShareSource.Others;
        bool withImage = shareType == SocialMediaShareType.ShareImage || (shareType == SocialMediaShareType.General && canAddImage);
        if (!DoesShareSourceExist(shareSource)) Fail("NO_MAIL_PROGRAM", callback);
        else ShareImage(shareSource, subject, message, withImage ? imgUrl : "", callback);
    }

    /// <summary>The parts of an invitation to share: mainly the image for Instagram, otherwise everything.</summary>
    public static SocialMediaShareType GetSocialMediaShareType(SocialMediaShareSource media) =>
        media == SocialMediaShareSource.Instagram ? SocialMediaShareType.ShareImage : SocialMediaShareType.General;

    /// <summary>Whether a way of sharing works on this computer. Without a mail program, the player can only copy the text or save the image.</summary>
    public static bool DoesShareSourceExist(SocialMediaShareSource shareSource) =>
        shareSource is SocialMediaShareSource.CopyLink or SocialMediaShareSource.Instagram || Mail.Exists;

    /// <param name="imgUrl">Name of one of the game's images, or address of one on the web. If empty, only the text is shared.</param>
    public static void ShareImage(SocialMediaShareSource shareSource, string subject, string text, string imgUrl, Action<bool>? callback)
    {
        if (imgUrl.Length == 0)
            ShareAndReport(filePath: "", texture: null);
        else if (!IconManager.IsOnTheWeb(imgUrl))
            LoadStreamingAssetImage(imgUrl, picture => ShareAndReport(imgUrl, picture));
        else
            FileDownloader.DownloadFile($"{Util.SHA1Encode(imgUrl)}.jpeg", imgUrl, FileType.Image, (success, file, picture) =>
            {
                if (success) ShareAndReport(file, (Texture?)picture);
                else Fail("Failed to share", callback);
            });

        void ShareAndReport(string filePath, Texture? texture)
        {
            bool wasShared = CopySaveOrMail(shareSource, subject, text, filePath, texture);
            callback?.Invoke(wasShared);
        }
    }

    /// <summary>Loads one of the game's images. The callback gets null if there is no such image.</summary>
    public static void LoadStreamingAssetImage(string filePath, Action<Texture?> onTextureFetched) =>
        // Nothing is downloaded: what isn't a web address is read from the game's own files. Its images are sprites, while downloaded ones are textures.
        FileDownloader.DownloadFile(fileName: filePath, fileURL: filePath, FileType.Image, (_, _, picture) =>
        {
            Texture? texture = picture is Sprite sprite ? Texture.Read(sprite.ToPng()) : null;
            onTextureFetched(texture);
        });

    public static bool CopyText(string text)
    {
        Device.Clipboard = text;
        QZPopUpManager.Instance?.ShowFadingPopup(QZ_UI_Screen_Strings.COPIED, kNoticeTime);
        return true;
    }

    /// <summary>Copies the text, saves the image or writes an email, depending on the way of sharing. Returns whether that succeeded.</summary>
    static bool CopySaveOrMail(SocialMediaShareSource shareSource, string subject, string text, string filePath, Texture? texture) => shareSource switch
    {
        SocialMediaShareSource.CopyLink => CopyText(text),
        // Only an image can be saved. Without one, the text is sent by mail.
        SocialMediaShareSource.Instagram when texture != null => SaveImage(texture, filePath),
        _ => ShareByMail(subject, text, texture),
    };

    static bool ShareByMail(string subject, string text, Texture? picture)
    {
        var attachment = picture is null ? "" : Write(picture, Path.Combine(Files.Cache, kAttachmentName));
        if (Mail.Write(subject, text, attachment)) return true;
        ShowFailure("NO_MAIL_PROGRAM");
        return false;
    }

    /// <summary>Saves an image in the player's folder for pictures.</summary>
    static bool SaveImage(Texture picture, string name)
    {
        var file = Write(picture, Path.Combine(Files.Pictures, $"quorrels-{Path.GetFileNameWithoutExtension(name)}.png"));
        if (file == "")
        {
            ShowFailure("PICTURE_NOT_SAVED");
            return false;
        }
        // The file name gets a line of its own, since a long path may have no space at which it could wrap.
        var path = $"{Path.GetDirectoryName(file)}{Path.DirectorySeparatorChar}\n{Path.GetFileName(file)}";
        QZPopUpManager.Instance?.ShowGoodNews(string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("PICTURE_SAVED"), Label.Escape(path)));
        return true;
    }

    /// <summary>Writes an image to a file. Returns the file, or an empty string if it couldn't be written.</summary>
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

    /// <summary>Shows why nothing was shared, and passes false to the callback.</summary>
    static void Fail(string term, Action<bool>? callback)
    {
        ShowFailure(term);
        callback?.Invoke(false);
    }

    /// <summary>Shows why nothing was shared.</summary>
    static void ShowFailure(string term) => QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get(term));
}
