namespace Client;

/// <summary>Dresses the player profile in the skin's looks.</summary>
public sealed class PlayerProfileScreenSkinner : UISkinner
{
    [Look("PlayerProfileScreenData.PlayerIdBG")] Graphic? playerIdBG;
    [Look("PlayerProfileScreenData.HeaderText")] Label? headerTxt;
    [Look("PlayerProfileScreenData.PlayerIdText")] Label? playerIdTxt;
}
