namespace Client;

/// <summary>Dresses a language to choose in the skin's looks.</summary>
public sealed class LanguageDropDownSkinnerPrefab : UISkinner
{
    [Look("SettingScreenData.LangPrefabCheckMarkBG")] Graphic? checkmarkBG;
    [Look("SettingScreenData.LangPrefabTickIcon")] Graphic? checkmarkTick;
    [Look("SettingScreenData.LangPrefabLableText")] Label? lableTxt;
}
