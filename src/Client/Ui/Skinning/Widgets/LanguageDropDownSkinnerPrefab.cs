namespace Client;

/// <summary>Applies the skin to an option in a drop-down list.</summary>
public sealed class LanguageDropDownSkinnerPrefab : UISkinner
{
    [Look("SettingScreenData.LangPrefabCheckMarkBG")] Graphic? checkmarkBG;
    [Look("SettingScreenData.LangPrefabTickIcon")] Graphic? checkmarkTick;
    [Look("SettingScreenData.LangPrefabLableText")] Label? lableTxt;
}
