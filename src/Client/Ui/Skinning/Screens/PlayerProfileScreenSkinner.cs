namespace Client;

/// <summary>Applies the skin to the player profile.</summary>
public sealed class PlayerProfileScreenSkinner : UISkinner
{
    [Look("PlayerProfileScreenData.PlayerIdBG")] Graphic? playerIdBG;
    [Look("PlayerProfileScreenData.HeaderText")] Label? headerTxt;
    [Look("PlayerProfileScreenData.PlayerIdText")] Label? playerIdTxt;
}
