namespace Client;

/// <summary>Dresses a button by its state; its effects stay those of the template.</summary>
public abstract class ButtonSkinner : UISkinner
{
    [Field] Graphic? buttonForegroundImg;
    [Field] Graphic? buttonBackroundImg;
    [Field] Label? buttonTxt;
    [Field] public ButtonState State;

    /// <summary>In the order of <see cref="ButtonState"/>.</summary>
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
