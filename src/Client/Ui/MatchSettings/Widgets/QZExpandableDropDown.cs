/*
 * Shows the chosen term on a button and opens the list of options below it. InitializeDropDown has
 * to come first, since it stores the callbacks and makes the rows. A tap on the button flips the
 * list, while a chosen row updates the label, reports its index and then closes the list if that
 * was asked for. Both ways end in SetOpen, which keeps the list, the padding and the arrow in
 * step.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A drop-down list that expands in place.</summary>
public sealed class QZExpandableDropDown : Component
{
    const float kOpenPadding = 25, kTurnTime = 0.15f;

    [Field] Button mDropDown = null!;
    [Field] Template mDropDownOptionPrefab = null!;
    [Field] Node mDropDownOptionHolder = null!;
    [Field] ToggleGroup mDropDownOptions = null!;
    [Field] Node mDropDownIcon = null!;
    [Field] Label mDropDownLabel = null!;
    [Field] Layout mVerticalLayoutGroup = null!;

    Action<int>? OnDropDownValueChangedAc;
    Action<bool>? OnDropdownOpenedAc;
    List<string> mOptionsList = [];
    bool mShouldCloseOnOptionChoose;

    protected override void OnCreated() => mDropDown.Tapped += OpenOrCloseDropDownOptions;

    /// <summary>
    /// Closes the list directly, so the callback for opening and closing isn't called here.
    /// </summary>
    protected override void OnDisabled() => SetOpen(isOpen: false);

    public void InitializeDropDown(List<string> options, int currentValue,
        bool shouldCloseOnOptionChoose, Action<bool>? onDropdownOpened, Action<int>? onValueChanged)
    {
        mOptionsList = options;
        mShouldCloseOnOptionChoose = shouldCloseOnOptionChoose;
        OnDropdownOpenedAc = onDropdownOpened;
        OnDropDownValueChangedAc = onValueChanged;
        DropDownOption.MakeAll(mDropDownOptionPrefab, mDropDownOptionHolder, mDropDownOptions, options, currentValue, OnDropDownValueChanged);
        // An index outside the list leaves the label empty instead of throwing.
        mDropDownLabel.Term = options.ElementAtOrDefault(currentValue) ?? "";
    }

    public void OpenOrCloseDropDownOptions() => OpenOrCloseDropDown(isAutoCloseOrOpen: false);

    /// <summary>
    /// Flips the current state, whatever the argument says: true only leaves out the click sound.
    /// </summary>
    public void OpenOrCloseDropDown(bool isAutoCloseOrOpen)
    {
        if (!isAutoCloseOrOpen) QZ_SoundManager.Instance.PlayButtonClickClip();
        SetOpen(!mDropDownOptionHolder.Active);
        // Called after the flip, so the callback gets the new state.
        OnDropdownOpenedAc?.Invoke(mDropDownOptionHolder.Active);
    }

    public void OnDropDownValueChanged(int index)
    {
        mDropDownLabel.Term = mOptionsList[index];
        OnDropDownValueChangedAc?.Invoke(index);
        // A choice is made in an open list, so flipping the state closes it.
        if (mShouldCloseOnOptionChoose) OpenOrCloseDropDown(isAutoCloseOrOpen: true);
    }

    void SetOpen(bool isOpen)
    {
        mDropDownOptionHolder.Active = isOpen;
        // Escape closes the list, not the screen below it.
        if (isOpen) QZ_AndroidBackKeyManager.AddState(new(mDropDown, mDropDownOptionHolder));
        float bottomPadding = isOpen ? kOpenPadding : 0;
        // Padding is replaced as a whole, with only the bottom changed, so the other sides keep
        // their values.
        mVerticalLayoutGroup.Padding = mVerticalLayoutGroup.Padding with { Bottom = bottomPadding };
        // The arrow is flipped while the list is open.
        float arrowScale = isOpen ? -1 : 1;
        mDropDownIcon.ScaleTo(x: null, arrowScale, kTurnTime);
    }
}
