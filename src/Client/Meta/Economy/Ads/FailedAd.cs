using QZ_MiniTasks;

namespace Client;

/// <summary>Explains to the player why an ad wasn't shown or paid nothing.</summary>
static class FailedAd
{
    public static void Tell(string placementId) => QZPopUpManager.Instance?.ShowNotice(
        AdManager.GetInstance().IsUsedUp(placementId) ? ScriptLocalization.Get("CLIPS_USED_UP") : QZ_UI_Screen_Strings.AD_FAILED_MSG);
}
