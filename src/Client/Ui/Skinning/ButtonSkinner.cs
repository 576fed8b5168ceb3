namespace Client;

/// <summary>Dresses a button by its state.</summary>
public abstract class ButtonSkinner : UISkinner
{
    [Field] Graphic? buttonForegroundImg;
    [Field] Graphic? buttonBackroundImg;
    [Field] Label? buttonTxt;
    [Field] public ButtonState State;

    /// <summary>The last part of the skin's entries for this kind of button.</summary>
    protected abstract string Kind { get; }

    public override void ApplySkin()
    {
        string entry = State + Kind;
        if (buttonForegroundImg != null) SetImageData(buttonForegroundImg, SkinData.Images.GetValueOrDefault(entry + ".buttonForegroundImg"));
        if (buttonBackroundImg != null) SetImageData(buttonBackroundImg, SkinData.Images.GetValueOrDefault(entry + ".buttonBackroundImg"));
        if (buttonTxt != null) SetTextData(buttonTxt, SkinData.Texts.GetValueOrDefault(entry + ".text"));
    }
}
