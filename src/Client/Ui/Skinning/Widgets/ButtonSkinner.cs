namespace Client;

/// <summary>Base class for skinners of a button whose look depends on its state. Shadows and outlines stay as the template has them.</summary>
public abstract class ButtonSkinner : UISkinner
{
    [Field] Graphic? buttonForegroundImg;
    [Field] Graphic? buttonBackroundImg;
    [Field] Label? buttonTxt;
    [Field] public ButtonState State;

    /// <summary>Looks of the button in a skin, in the order of <see cref="ButtonState"/>.</summary>
    protected abstract ButtonData?[] LooksIn(UIData skin);

    public override void ApplySkin()
    {
        if (SkinData == null || LooksIn(SkinData).ElementAtOrDefault((int)State) is not { } look) return;
        Paint(buttonForegroundImg, look.buttonForegroundImg);
        Paint(buttonBackroundImg, look.buttonBackroundImg);
        SetButtonText(look.text);
    }

    protected virtual void SetButtonText(TextData? text)
    {
        SetLetters(buttonTxt, text);
        SetColor(buttonTxt, text?.color);
    }

    static void Paint(Graphic? element, ImageData? look)
    {
        SetPicture(element, look);
        SetColor(element, look?.color);
    }
}
