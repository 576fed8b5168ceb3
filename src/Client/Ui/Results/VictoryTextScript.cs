namespace Client;

/// <summary>Title with the local player's result, in two tones with a sharp border and a thick outline.</summary>
public sealed class VictoryTextScript : Component
{
    const float kToneBorder = 0.43f, kDropTime = 0.35f, kEchoTime = 0.5f, kEchoScale = 1.5f;

    [Field] Label txtVictory_OUTLINE = null!;
    [Field] Label txtVictory_SHADOW = null!;
    [Field] Label txtVictory_TEXT = null!;
    /// <summary>Copy of the title that grows and fades out after the title has landed.</summary>
    [Field] Label? txtVictory_OUTLINE_Anim;
    [Field] Outline outline = null!;
    [Field] GradientEffect gradient2Text = null!;
    [Field] List<TextColor> textColors = [];

    public void SetHeaderText(GAME_END gameEnd)
    {
        string title = gameEnd switch
        {
            GAME_END.DRAW => QZ_UI_Screen_Strings.DRAW,
            GAME_END.LOST => QZ_UI_Screen_Strings.DEFEAT,
            _ => QZ_UI_Screen_Strings.VICTORY,
        };
        var colors = textColors.Find(entry => entry.GameEndContion == gameEnd) ?? new();
        SetText($"{title}!", colors.OutlineColor, colors.ShadowColor, colors.GradientTopColor, colors.GradientBottomColor);
    }

    public void SetText(string text, Color outline, Color shadow, Color top, Color bottom)
    {
        this.outline.Color = outline;
        Flatten(txtVictory_SHADOW, shadow);
        SetTextureColor(top, bottom);
        // The title drops in only once, even if the same one is set again.
        if (txtVictory_TEXT.Text == text) return;
        txtVictory_TEXT.Text = text;
        txtVictory_OUTLINE.Text = text;
        txtVictory_SHADOW.Text = text;
        Node.Scale = new(1.6f, 1.6f);
        Node.ScaleTo(1, 1, kDropTime).With(Ease.OutBounce).OnEnd(() => Echo(text, bottom));
    }

    public void SetTextureColor(Color top, Color bottom)
    {
        gradient2Text.Angle = 90; // upwards
        gradient2Text.Gradient = new Gradient { Colors = [(0, bottom), (kToneBorder, top)], Steps = true };
    }

    /// <summary>Draws a label in a single colour, including the outline of its letters.</summary>
    static void Flatten(Label layer, Color color)
    {
        layer.Material = new Material("Fill");
        layer.Material.Set("_FillColor", color);
        layer.Material.Set("_FillPhase", 1);
    }

    void Echo(string text, Color color)
    {
        if (txtVictory_OUTLINE_Anim is not { } echo) return;
        echo.Text = text;
        echo.Node.Scale = Vector2.One;
        echo.Alpha = 1;
        Flatten(echo, color);
        echo.Node.ScaleTo(kEchoScale, kEchoScale, kEchoTime);
        echo.FadeTo(0, kEchoTime);
    }

    /// <summary>Colours of the title for one result.</summary>
    public sealed class TextColor
    {
        public GAME_END GameEndContion { get; set; }
        public Color OutlineColor { get; set; }
        public Color ShadowColor { get; set; }
        public Color GradientTopColor { get; set; }
        public Color GradientBottomColor { get; set; }
    }
}
