/*
 * Shows the pages of featureList one at a time. ShowOnce queues the popup, OnPush opens page 0,
 * and the two arrow buttons go through ShowFeature to ShowPage, which alone changes currentIndex.
 * The list needs at least one page, because ShowPage reads the entry without a check.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Introduces pets, page by page.</summary>
public sealed class PetNewFeaturePopupScript : PopUp
{
    [Field] List<PetFeatureClass> featureList = [];
    [Field] Label featureDiscTxt = null!;
    [Field] Button preButton = null!;
    [Field] Button nextButton = null!;
    [Field] Button closeBtn = null!;
    [Field] Button bgCloseBtn = null!;

    /// <summary>Index of the page that is shown.</summary>
    int currentIndex;

    /// <summary>Opens the popup if the player has never seen it.</summary>
    public static void ShowOnce()
    {
        // While offers are silent, nothing is marked as seen, so a later call can still open the
        // popup.
        if (!GameManager.IsPetNewFeatureShown() && !OfferPopupManager.IsSilent) UIManager.Instance.QueuePush(ScreenId.PetNewFeaturePopUpId);
    }

    public override void OnSetup()
    {
        preButton.Tapped += () => ShowFeature(next: false);
        nextButton.Tapped += () => ShowFeature(next: true);
        closeBtn.Tapped += Close;
        bgCloseBtn.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // Marked when the popup appears, not when it is queued, so one that never appears still
        // counts as unseen.
        GameManager.SetPetNewFeatureShown();
        ShowPage(0);
    }

    public override void OnPop() => PopFinished();

    /// <summary>Turns to the next or the previous page.</summary>
    void ShowFeature(bool next)
    {
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        int index = next ? currentIndex + 1 : currentIndex - 1;
        // Keeps the index in the list: with four pages, going on from index 3 stays at 3.
        ShowPage(Math.Clamp(index, 0, featureList.Count - 1));
    }

    void ShowPage(int index)
    {
        currentIndex = index;
        preButton.Interactable = index > 0;
        nextButton.Interactable = index < featureList.Count - 1;
        featureDiscTxt.Text = ScriptLocalization.Get(featureList[index].featureDisc);
        for (int i = 0; i < featureList.Count; i++) featureList[i].featureObject.Active = i == index;
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
