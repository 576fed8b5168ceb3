namespace QZ_UIScreens;

/// <summary>The rarities that have a drum.</summary>
public enum RarityEnum { eFree, eEpic, eLegendary, eRare, eCommon }
