namespace Client;

/// <summary>Dresses a row of the player profile in the skin's looks.</summary>
public sealed class PlayerProfilePrefabSkinner : UISkinner
{
    [Look("PlayerProfileScreenData.PrefabBG")] Graphic? BG;
    [Look("PlayerProfileScreenData.PrefabMainText")] Label? mainTxt;
    [Look("PlayerProfileScreenData.PrefabSubText")] Label? subTxt;
}
