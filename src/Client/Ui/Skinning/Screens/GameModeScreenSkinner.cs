namespace Client;

/// <summary>Dresses the choice of modes in the skin's looks.</summary>
public sealed class GameModeScreenSkinner : UISkinner
{
    [Look("GameModeScreenData.FadeIamge")] Graphic? fadeImg;
    [Look("GameModeScreenData.HeaderText")] Label? headerTxt;
}
