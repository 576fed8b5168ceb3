using Api;

namespace Client;

/// <summary>Finds out whether the server has news for the player that he has not read often enough.</summary>
static class AnnouncementPromotionHandler
{
    // The server names its announcements, and none of its names may be a key of ours.
    const string kShownPrefix = "announcement_";

    /// <summary>What to open, under "id", with all that it needs; null if there is nothing new.</summary>
    public static async Task<PopUp.Data?> HandleRequest()
    {
        if (GameManager.GetInstance().IsPWTutorial) return null;
        var answer = new TaskCompletionSource<AnnouncementDetail?>();
        VLSDKManager.Instance.FetchAnnouncement(response => answer.SetResult(response.IsSuccess ? response.Response : null));
        if (await answer.Task is not { } news) return null;
        string key = kShownPrefix + news.Id;
        if (LocalStorage.Instance.GetIntOrDefault(key) >= news.ShowCount) return null;
        return new PopUp.Data
        {
            ["id"] = ScreenId.AnnouncementPopUpId,
            ["data"] = news,
            ["cllbck"] = (Action<bool>)(_ => LocalStorage.Instance.Increment(key)),
        };
    }
}
