namespace Client;

/// <summary>How the match went for me, in two hard tones.</summary>
public sealed class VictoryTextScript : Component
{
    const float kBorder = 0.43f, kDrop = 0.35f;

    [Field] Label txtVictory_TEXT = null!;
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
        SetText($"{title}!", colors.GradientTopColor, colors.GradientBottomColor);
    }

    public void SetText(string text, Color top, Color bottom)
    {
        SetTextureColor(top, bottom);
        if (txtVictory_TEXT.Text == text) return;
        txtVictory_TEXT.Text = text;
        Node.Scale = new(1.6f, 1.6f);
        Node.ScaleTo(1, 1, kDrop).With(Ease.OutBounce);
    }

    public void SetTextureColor(Color top, Color bottom)
    {
        gradient2Text.Angle = 90;
        gradient2Text.Gradient = new Gradient { Colors = [(0, bottom), (kBorder, top)], Steps = true };
    }

    /// <summary>The tones for one result.</summary>
    public sealed class TextColor
    {
        public GAME_END GameEndContion { get; set; }
        public Color GradientTopColor { get; set; } = Color.White;
        public Color GradientBottomColor { get; set; } = Color.White;
    }
}
