namespace JB_MiniTasks.OpenTheCell;

/// <summary>A cell with its number.</summary>
public sealed class OCCellCard : Component
{
    static readonly Color mLockTxtClr = Color.Parse("#FB1717")!.Value, mUnlockTxtClr = Color.Parse("#03FF00")!.Value;
    static readonly Color mLockBgClr = Color.Parse("#FF1717")!.Value, mUnlockBgClr = Color.Parse("#3FE019")!.Value;

    [Field] Label mCardStateTxt = null!, mCardCodeTxt = null!;
    [Field] Image mCardBg = null!;

    public void InitializeCard(string code) => Show(code, "LOCKED", mLockTxtClr, mLockBgClr);

    public void SetUnlockState(string code) => Show($"<color=#000000>B{code}</color>", "UNLOCKED", mUnlockTxtClr, mUnlockBgClr);

    void Show(string code, string state, Color text, Color background)
    {
        mCardCodeTxt.Text = code;
        mCardStateTxt.Text = state;
        mCardStateTxt.Color = text;
        mCardBg.Color = background;
    }
}
