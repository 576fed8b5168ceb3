namespace Client;

/// <summary>How the match went for me, in two hard tones.</summary>
public sealed class VictoryTextScript : Component
{
    const float kBorder = 0.45f;
    const float kDrop = 0.35f;

    [Field] Label txtVictory_TEXT = null!;
    [Field] GradientEffect gradient2Text = null!;

    public void SetHeaderText(GAME_END gameEnd)
    {
        txtVictory_TEXT.Text = gameEnd switch
        {
            GAME_END.DRAW => QZ_UI_Screen_Strings.DRAW,
            GAME_END.LOST => QZ_UI_Screen_Strings.DEFEAT,
            _ => QZ_UI_Screen_Strings.VICTORY,
        } + "!";
        var (top, bottom) = gameEnd switch
        {
            GAME_END.DRAW => ("#FFFFFF", "#B978FF"),
            GAME_END.LOST => ("#DDE3FA", "#9FA6D6"),
            _ => ("#FFFFFF", "#FFE14D"),
        };
        SetTextureColor(Color.Parse(top)!.Value, Color.Parse(bottom)!.Value);
        Node.Scale = new(1.6f, 1.6f);
        Node.ScaleTo(1, 1, kDrop).With(Ease.OutBounce);
    }

    public void SetTextureColor(Color top, Color bottom)
    {
        gradient2Text.Angle = 90;
        gradient2Text.Gradient = new Gradient { Colors = [(0, bottom), (kBorder, top)], Steps = true };
    }
}
