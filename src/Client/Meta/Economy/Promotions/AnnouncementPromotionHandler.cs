using QZ.UI;

namespace Client;

/// <summary>Finds out whether the server has news for the player that he has not read often enough.</summary>
public sealed class AnnouncementPromotionHandler : PromotionHandler
{
    // The server names its announcements, and none of its names may be a key of ours.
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
