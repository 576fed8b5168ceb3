namespace Client;

/// <summary>Applies the skin to an entry in the list of languages.</summary>
public sealed class LanguageDropDownSkinnerPrefab : UISkinner
{
    [Look("SettingScreenData.LangPrefabCheckMarkBG")] Graphic? checkmarkBG;
    [Look("SettingScreenData.LangPrefabTickIcon")] Graphic? checkmarkTick;
    [Look("SettingScreenData.LangPrefabLableText")] Label? lableTxt;
}
