using QZ.UI;

namespace Client;

/// <summary>Shows an announcement of the server, unless the player has already seen it often enough.</summary>
public sealed class AnnouncementPromotionHandler : PromotionHandler
{
    // Keeps the server's ids of announcements apart from the game's own keys in the local storage.
    const string kShownPrefix = "announcement_";

    public override void HandleRequest(Action<PopUp.Data?> callback)
    {
        if (GameManager.GetInstance().IsPWTutorial)
        {
            callback(null);
            return;
        }
        VLSDKManager.Instance.FetchAnnouncement(response =>
        {
            if (response is not { IsSuccess: true, Response: { } news } || LocalStorage.Instance.GetIntOrDefault(kShownPrefix + news.Id) >= news.ShowCount)
                base.HandleRequest(callback);
            else
                callback(AnnouncementPopup.Promotion(news, _ => LocalStorage.Instance.Increment(kShownPrefix + news.Id)));
        });
    }
}
