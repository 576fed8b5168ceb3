namespace Client;

/// <summary>The buttons of the glass bridge: first START, then UP and DOWN.</summary>
public sealed class GBButtonManagerScript : Component
{
    const float kScaleTime = 0.1f;

    [Field] Button startEndBtn = null!, moveUpBtn = null!, moveDownBtn = null!;
    [Field] Label txtStartEnd = null!;

    bool mIsFullSize;

    /// <summary>Called when the player taps START or END.</summary>
    public Action? StartEndBtnOnTap { get; set; }
    public Action<TilePos>? Jumped { get; set; }

    protected override void OnCreated()
    {
        startEndBtn.Tapped += () => StartEndBtnOnTap?.Invoke();
        moveUpBtn.Tapped += MoveUpBtnOnTap;
        moveDownBtn.Tapped += MoveDownBtnOnTap;
        HideAllBtn();
    }

    void MoveUpBtnOnTap() => Jumped?.Invoke(TilePos.TOP);

    void MoveDownBtnOnTap() => Jumped?.Invoke(TilePos.BOTTOM);

    public void ShowStartBtn() => ShowStartEndBtn("START");

    /// <summary>Unused: players walk off the bridge without a tap.</summary>
    public void ShowEndBtn() => ShowStartEndBtn("END");

    void ShowStartEndBtn(string term)
    {
        HideAllBtn();
        txtStartEnd.Text = ScriptLocalization.Get(term);
        startEndBtn.Node.Active = true;
    }

    public void ShowUpDownButton()
    {
        HideStartBtn();
        moveUpBtn.Node.Active = moveDownBtn.Node.Active = true;
        EnambleInteractableUpDownButton();
    }

    void HideStartBtn() => startEndBtn.Node.Active = false;

    /// <summary>Gives UP and DOWN their full size again. They are never disabled.</summary>
    public void EnambleInteractableUpDownButton() => SetUpDown(isFullSize: true, size: 1);

    /// <summary>Makes the buttons smaller during a jump. They can still be pressed, to choose the next pane.</summary>
    public void ButtonTapEffect() => SetUpDown(isFullSize: false, size: 0.85f);

    void SetUpDown(bool isFullSize, float size)
    {
        if (isFullSize == mIsFullSize) return;
        mIsFullSize = isFullSize;
        foreach (var button in new[] { moveUpBtn, moveDownBtn }) button.Node.ScaleTo(size, size, kScaleTime);
    }

    public void HideAllBtn()
    {
        HideStartBtn();
        moveUpBtn.Node.Active = moveDownBtn.Node.Active = false;
    }
}
