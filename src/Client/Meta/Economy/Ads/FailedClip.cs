using QZ_MiniTasks;

namespace Client;

/// <summary>Says why no clip has come, or why it has paid nothing.</summary>
static class FailedClip
{
    public static void Tell(string placementId) => QZPopUpManager.Instance?.ShowNotice(
        AdManager.GetInstance().IsUsedUp(placementId) ? ScriptLocalization.Get("CLIPS_USED_UP") : QZ_UI_Screen_Strings.AD_FAILED_MSG);
}
