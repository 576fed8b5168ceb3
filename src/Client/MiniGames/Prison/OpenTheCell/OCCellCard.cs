namespace JB_MiniTasks.OpenTheCell;

/// <summary>A cell with its number and lock state.</summary>
public sealed class OCCellCard : Component
{
    const string kLockTxt = "LOCKED", kUnlockTxt = "UNLOCKED";
    const string kLockTxtClrCode = "#FB1717", kUnlockTxtClrCode = "#03FF00", kLockBgClrCode = "#FF1717", kUnlockBgClrCode = "#3FE019";

    static readonly Color mLockTxtClr = Color.Parse(kLockTxtClrCode)!.Value, mUnlockTxtClr = Color.Parse(kUnlockTxtClrCode)!.Value;
    static readonly Color mLockBgClr = Color.Parse(kLockBgClrCode)!.Value, mUnlockBgClr = Color.Parse(kUnlockBgClrCode)!.Value;

    [Field] Label mCardStateTxt = null!, mCardCodeTxt = null!;
    [Field] Image mCardBg = null!;

    /// <param name="code">Letter of the block and number of the cell, with colour tags.</param>
    public void InitializeCard(string code) => Show(code, kLockTxt, mLockTxtClr, mLockBgClr);

    /// <param name="code">Only the number: the cell to unlock is always in block B.</param>
    public void SetUnlockState(string code) => Show($"<color=#000000>B{code}</color>", kUnlockTxt, mUnlockTxtClr, mUnlockBgClr);

    void Show(string code, string state, Color text, Color background)
    {
        mCardCodeTxt.Text = code;
        mCardStateTxt.Text = state;
        mCardStateTxt.Color = text;
        mCardBg.Color = background;
    }
}
