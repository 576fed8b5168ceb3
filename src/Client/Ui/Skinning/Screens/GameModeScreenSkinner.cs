namespace Client;

/// <summary>Applies the skin to the screen for choosing a mode.</summary>
public sealed class GameModeScreenSkinner : UISkinner
{
    [Look("GameModeScreenData.FadeIamge")] Graphic? fadeImg;
    [Look("GameModeScreenData.HeaderText")] Label? headerTxt;
}
