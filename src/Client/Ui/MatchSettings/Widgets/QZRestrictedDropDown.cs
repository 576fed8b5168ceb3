/*
 * Shows a header and a chosen term, with a scrolling list of options that opens below them. It is
 * set up either as editable, with a row for each option, or as view only, with just a label; both
 * end in ReinitializeDropDown, which shows the widget with its list closed. Taps on either button
 * flip the list, and a chosen row updates the selection, calls the value callback and may close
 * the list. SetOpen applies the open state to the list, the padding, the height and the
 * background.
 */
namespace Client;

/// <summary>A drop-down list with a header. It shows only a few rows at a time, and by default leaves out the selected one.</summary>
public sealed class QZRestrictedDropDown : Component
{
    [Field] Label dropdownHeader = null!;
    [Field] Graphic bgImg = null!;
    [Field] Button dropDownBtn = null!;
    [Field] Template dropDownOptionPrefab = null!;
    [Field] Node dropDownOptionsHolder = null!;
    [Field] ScrollView dropDownOptionsScrollRect = null!;
    [Field] ToggleGroup dropDownToggleGroup = null!;
    [Field] Node dropDownIcon = null!;
    [Field] Label dropDownLabel = null!;
    [Field] Layout optionsLayoutGroup = null!;
    [Field] Layout dropdownLayoutGroup = null!;
    [Field] Button closeDropdownBtn = null!;
    [Field] int bottomPaddingActive = 20;
    [Field] int bottomPaddingInActive;
    /// <summary>
    /// This is only a start value: InitializeDropDownAsEditable replaces it with its argument.
    /// </summary>
    [Field] int numRowsToDisplay = 2;
    [Field] int rowHeight = 80;
    [Field] bool showSelectedItem;
    [Field] bool canShowBGOnDropdownCollapse = true;

    List<DropDownOption> dropDownToggleList = [];
    Action<int>? OnDropDownValueChangedAc;
    Action<bool>? OnDropdownOpenedAc;
    List<string> mOptionsList = [];
    /// <summary>
    /// The second flag is false for a view-only widget and keeps its list closed on a tap.
    /// </summary>
    bool mShouldCloseOnOptionChoose, mShouldShowDropDownOptions;

    /// <summary>
    /// Index into the options. It is set as given, so it can lie outside the list if the start
    /// value does. The view-only setup leaves it unchanged.
    /// </summary>
    public int SelectedOption { get; private set; }

    /// <summary>
    /// The open state isn't stored apart: it is read from the scroll area, which SetOpen shows or
    /// hides.
    /// </summary>
    bool IsOpen => dropDownOptionsScrollRect.Node.Active;

    protected override void OnCreated()
    {
        dropDownBtn.Tapped += OpenOrCloseDropDownOptions;
        closeDropdownBtn.Tapped += OpenOrCloseDropDownOptions;
    }

    /// <summary>
    /// Closes without calling the callback, unlike a tap on a button.
    /// </summary>
    protected override void OnDisabled() => SetOpen(isOpen: false);

    public void InitializeDropDownAsEditable(string header, List<string> options, int currentValue, bool shouldCloseOnOptionChoose, int numRowsToDisplay,
        Action<bool>? onDropdownOpened, Action<int>? onValueChanged, bool isButtonEnabled)
    {
        mOptionsList = options;
        mShouldShowDropDownOptions = true;
        mShouldCloseOnOptionChoose = shouldCloseOnOptionChoose;
        this.numRowsToDisplay = numRowsToDisplay;
        OnDropdownOpenedAc = onDropdownOpened;
        OnDropDownValueChangedAc = onValueChanged;
        // Needs the options and the callbacks stored above. The start value is selected without a
        // call to the value callback.
        AddDropDownOptions(currentValue);
        ReinitializeDropDown(header, isButtonEnabled);
    }

    /// <summary>Shows a value that can't be changed. A tap opens no list, but calls <paramref name="onDropdownOpened"/> with false.</summary>
    public void InitializeDropDownAsViewOnly(string header, string term, Action<bool>? onDropdownOpened)
    {
        mShouldShowDropDownOptions = false;
        OnDropdownOpenedAc = onDropdownOpened;
        SetDropDownLabel(term);
        // Without a callback a tap would do nothing, so the button is disabled.
        ReinitializeDropDown(header, isButtonEnabled: onDropdownOpened != null);
    }

    public void ReinitializeDropDown(string header, bool isButtonEnabled)
    {
        SetHeader(header);
        // The arrow shows only if a tap can open a list. A view-only widget with a callback can be
        // tapped but has no arrow.
        EnableBtn(isButtonEnabled, showDropDown: isButtonEnabled && mShouldShowDropDownOptions);
        Node.Active = true;
        SetOpen(isOpen: false);
    }

    public void SetCurrentSelectedDropDown(string term, int selectedOption)
    {
        SelectedOption = selectedOption;
        SetDropDownLabel(term);
        foreach (var (index, row) in dropDownToggleList.Index())
        {
            row.ShowChosen(index == selectedOption);
            // Hidden rows aren't destroyed, so the option chosen before appears again when another
            // one is selected.
            row.Node.Active = showSelectedItem || index != selectedOption;
        }
    }

    public void EnableBtn(bool value, bool showDropDown)
    {
        dropDownBtn.Interactable = value;
        dropDownIcon.Active = showDropDown;
    }

    public void SetHeader(string header) => dropdownHeader.Text = header;
    public void SetDropDownLabel(string term) => dropDownLabel.Term = term;
    public void ShowBGImage(bool value) => bgImg.Enabled = value;

    public void OpenOrCloseDropDownOptions()
    {
        // For a view-only widget this gives false each time, so the callback below gets false too.
        SetOpen(mShouldShowDropDownOptions && !IsOpen);
        OnDropdownOpenedAc?.Invoke(IsOpen);
    }

    public void OnDropDownValueChanged(int index)
    {
        SetCurrentSelectedDropDown(mOptionsList[index], index);
        OnDropDownValueChangedAc?.Invoke(index);
        // The callback above may have closed the list already. Flipping it then would open it
        // again, hence the check of IsOpen.
        if (mShouldCloseOnOptionChoose && IsOpen) OpenOrCloseDropDownOptions();
    }

    /// <summary>
    /// Sets the height of the scroll area when the list opens. With 5 options, 2 rows to display, a
    /// row height of 80, a padding of 20 and no spacing, the list gets 1 * 100 = 100 if the
    /// selected option is left out, and 2 * 100 = 200 if it is shown.
    /// </summary>
    public void AdjustScrollRect(bool isActive)
    {
        if (!isActive) return;
        int rows = Math.Min(numRowsToDisplay, mOptionsList.Count);
        // Without the selected option, the list is one row shorter. A list that shows a single row keeps its height.
        bool isShortened = !showSelectedItem && numRowsToDisplay != 1;
        int visibleRows = isShortened ? rows - 1 : rows;
        // The bottom padding of the open widget is added for each row, not just once.
        float rowsHeight = (rowHeight + bottomPaddingActive) * visibleRows;
        // Spacing reduces the height. The lists in use have none.
        float spacing = optionsLayoutGroup.Spacing.Y * (rows - 1);
        var area = dropDownOptionsScrollRect.Rect;
        area.Size = area.Size with { Y = rowsHeight - spacing };
        dropDownOptionsScrollRect.Place = new(0, 1); // the top
    }

    void AddDropDownOptions(int currentValue)
    {
        dropDownToggleList = DropDownOption.MakeAll(dropDownOptionPrefab, dropDownOptionsHolder,
            dropDownToggleGroup, mOptionsList, currentValue, OnDropDownValueChanged);
        // Rows get the same height that AdjustScrollRect counts with, so the two must change
        // together.
        foreach (var row in dropDownToggleList) row.Rect.SizeDelta = row.Rect.SizeDelta with { Y = rowHeight };
        // Also sets the label and hides the selected row. An index outside the list gives an empty
        // label and hides no row.
        SetCurrentSelectedDropDown(mOptionsList.ElementAtOrDefault(currentValue) ?? "", currentValue);
    }

    void SetOpen(bool isOpen)
    {
        dropDownOptionsScrollRect.Node.Active = isOpen;
        closeDropdownBtn.Node.Active = isOpen;
        int bottomPadding = isOpen ? bottomPaddingActive : bottomPaddingInActive;
        dropdownLayoutGroup.Padding = dropdownLayoutGroup.Padding with { Bottom = bottomPadding };
        // Escape closes the list, not the screen below it.
        if (isOpen) QZ_AndroidBackKeyManager.AddState(new(closeDropdownBtn, dropDownOptionsScrollRect.Node));
        AdjustScrollRect(isOpen);
        // While the list is closed, the background stays only if the widget is set to keep it.
        ShowBGImage(isOpen || canShowBGOnDropdownCollapse);
    }
}
