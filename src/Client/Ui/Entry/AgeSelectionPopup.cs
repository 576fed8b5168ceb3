/*
 * Builds the rows for the age groups in OnSetup and clears the choice at each push. A tapped row
 * reports to AgeSelection, which keeps its index in currentId, shows the group and unlocks the
 * confirm button. Confirming runs Close, which saves the age, closes the screen and calls the
 * action given to Open. The same index is used for mAgeGroupList, ageListItems and the ids of the
 * rows, so their order must match.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Asks how old the player is.</summary>
public sealed class AgeSelectionPopup : PopUp
{
    [Field] Node mDropDown = null!;
    [Field] ToggleGroup mToggleGroup = null!;
    [Field] Template mItem = null!;
    [Field] Node mListHolder = null!;
    [Field] Label mSelectedAgeLabel = null!;
    [Field] Button mSectionBtn = null!;
    [Field] Button mConfirmBtn = null!;
    [Field] Button mCloseBtn = null!;
    [Field] List<string> mAgeGroupList = [];

    readonly List<AgeSelectionItem> ageListItems = [];

    /// <summary>Index of the selected age group; -1 if none is selected.</summary>
    int currentId = -1;
    Action? onCloseCallback;

    public static void Open(Action? onClosed = null) => UIManager.Instance.QueuePush(ScreenId.AgeSelectionPopupId, new() { ["callback"] = onClosed });

    public override void OnSetup()
    {
        mSectionBtn.Tapped += () => ShowDropDown(true);
        // This button folds only the list; the class closes the popup itself only after an age is
        // confirmed.
        mCloseBtn.Tapped += () => ShowDropDown(false);
        mConfirmBtn.Tapped += OnConfirmBtnClick;
        FillDropDownElements();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Age_popup_shown");
        data.TryGet("callback", out onCloseCallback);
        SetDefault();
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Appends without clearing, so a second call would list each group twice.
    /// </summary>
    public void FillDropDownElements()
    {
        for (int i = 0; i < mAgeGroupList.Count; i++)
        {
            var item = mItem.Make(mListHolder).Get<AgeSelectionItem>()!;
            item.InitializedToggle(mAgeGroupList[i], mToggleGroup, AgeSelection, i);
            ageListItems.Add(item);
        }
    }

    public void SetDefault()
    {
        currentId = -1;
        mSelectedAgeLabel.Text = ScriptLocalization.Get("Select your age");
        mConfirmBtn.Interactable = false;
        ShowDropDown(false);
    }

    public void ShowDropDown(bool value) => mDropDown.Active = value;

    public void AgeSelection(bool isSelected, int id)
    {
        if (isSelected)
        {
            SelectAge(id);
            return;
        }
        // A row is also deselected when the player selects another one. The group then has a chosen row, and this method is called for that one too.
        bool wasTappedAgain = id == currentId && mToggleGroup.Chosen == null;
        if (!wasTappedAgain) return;
        // Tapping the selected row again confirms the choice instead of clearing it.
        ageListItems[id].SelectToggleWithoutNotify(true);
        // The silent change above raises no event, so the label, the button and the list are
        // updated by a direct call.
        SelectAge(id);
    }

    void SelectAge(int id)
    {
        currentId = id;
        mSelectedAgeLabel.Text = mAgeGroupList[id];
        mConfirmBtn.Interactable = true;
        ShowDropDown(false);
    }

    /// <summary>
    /// Close is the callback of the press animation, so another tap may come before it has run;
    /// Close guards against that itself.
    /// </summary>
    public void OnConfirmBtnClick() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mConfirmBtn.Node, AudioClipHandler.ClickDefault, Close);

    public void Close()
    {
        // The locked confirm button also marks that closing has begun: a second call ends here, so
        // the age is saved and the callback called once. An index of -1 must not reach the lookup
        // below.
        if (currentId < 0 || !mConfirmBtn.Interactable) return;
        mConfirmBtn.Interactable = false;
        mSectionBtn.Interactable = false;
        GameManager.GetInstance().SavePlayerAge(mAgeGroupList[currentId]);
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Age_entered");
        UIManager.Instance.CloseScreenById(ScreenId.AgeSelectionPopupId.name);
        // Comes last, so that the callback finds the age already saved.
        onCloseCallback?.Invoke();
    }
}
