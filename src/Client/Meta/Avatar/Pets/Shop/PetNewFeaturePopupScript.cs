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

    /// <summary>Index of the page that is shown; -1 before the first page, which opens without a sound.</summary>
    int currentIndex = -1;

    /// <summary>Opens the popup if the player has never seen it.</summary>
    public static void ShowOnce()
    {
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
        GameManager.SetPetNewFeatureShown();
        ShowFeature(next: true);
    }

    public override void OnPop() => PopFinished();

    void ShowFeature(bool next)
    {
        if (currentIndex >= 0) QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        currentIndex = Math.Clamp(currentIndex + (next ? 1 : -1), 0, featureList.Count - 1);
        preButton.Interactable = currentIndex > 0;
        nextButton.Interactable = currentIndex < featureList.Count - 1;
        featureDiscTxt.Text = ScriptLocalization.Get(featureList[currentIndex].featureDisc);
        for (int i = 0; i < featureList.Count; i++) featureList[i].featureObject.Active = i == currentIndex;
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
