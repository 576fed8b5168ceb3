using Api;
using QZ.UI;

namespace Client;

/// <summary>Finds the server's announcement, unless the player has already seen it often enough.</summary>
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
            if (response is { IsSuccess: true, Response: { } news } && TimesShown(news) < news.ShowCount)
                callback(AnnouncementPopup.Promotion(news, _ => CountAsShown(news)));
            else
                base.HandleRequest(callback);
        });
    }

    static int TimesShown(AnnouncementDetail news) => LocalStorage.Instance.GetIntOrDefault(kShownPrefix + news.Id);
    static void CountAsShown(AnnouncementDetail news) => LocalStorage.Instance.Increment(kShownPrefix + news.Id);
}
