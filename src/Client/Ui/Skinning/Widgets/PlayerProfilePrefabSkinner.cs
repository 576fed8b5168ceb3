namespace Client;

/// <summary>Applies the skin to a statistic in the player profile.</summary>
public sealed class PlayerProfilePrefabSkinner : UISkinner
{
    [Look("PlayerProfileScreenData.PrefabBG")] Graphic? BG;
    [Look("PlayerProfileScreenData.PrefabMainText")] Label? mainTxt;
    [Look("PlayerProfileScreenData.PrefabSubText")] Label? subTxt;
}
