using Api;

namespace Client;

/// <summary>Chooses what the player is shown unasked: the server's news at home, the request for a review after a win.</summary>
public sealed class GamePromotionsManager
{
    // The server names its announcements, and none of its names may be a key of ours.
    const string kShownPrefix = "announcement_";

    public static GamePromotionsManager Instance { get; } = new();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The callback gets the data of a screen with that screen under "id", or null.</summary>
    public void GetPromotionToDisplay(GameViewState subState, Action<PopUp.Data?> callback)
    {
        if (Game.IsPWTutorial || subState == GameViewState.GameStats || !UIManager.Exists(ScreenId.AnnouncementPopUpId.name))
        {
            callback(null);
            return;
        }
        VLSDKManager.Instance.FetchAnnouncement(answer => callback(answer is { IsSuccess: true, Response: { } news } ? Due(news) : null));
    }

    /// <summary>How to open what the server has to say at home; null if there is nothing.</summary>
    public static Task<Action?> WhenDueAtHome()
    {
        var found = new TaskCompletionSource<Action?>();
        Instance.GetPromotionToDisplay(GameViewState.Home, promotion =>
            found.SetResult(promotion != null && promotion.TryGet<PopUp.Id>("id", out var screen) && screen != null ? () => UIManager.Instance.QueuePush(screen, promotion) : null));
        return found.Task;
    }

    /// <summary>Counts a public match towards the next request for a review.</summary>
    public void GetPromotionToDisplay(bool didWin, GameViewState subState, bool isRoomPublic, Action<Dictionary<string, object>?> callback)
    {
        bool counts = subState == GameViewState.GameStats && isRoomPublic && !Game.IsPWTutorial;
        if (counts) Game.ProfileManager.iInAppReviewCount--;
        callback(counts && didWin && CanShowRateUs() ? new() { ["id"] = ScreenId.RateUsPopUpId } : null);
    }

    public bool CanShowRateUs() => Game.ProfileManager is { iInAppReviewCount: < 1, isRateUsDone: false };

    public void HideAllPromotion() => UIManager.Instance.CloseTopScreenWithId(ScreenId.RateUsPopUpId);

    static PopUp.Data? Due(AnnouncementDetail news)
    {
        var key = kShownPrefix + news.Id;
        if (LocalStorage.Instance.GetIntOrDefault(key) >= news.ShowCount) return null;
        return new PopUp.Data
        {
            ["id"] = ScreenId.AnnouncementPopUpId,
            ["data"] = news,
            ["cllbck"] = (Action<bool>)(_ => LocalStorage.Instance.Increment(key)),
        };
    }
}
