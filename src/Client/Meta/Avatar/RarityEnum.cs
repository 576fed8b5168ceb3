namespace QZ_UIScreens;

/// <summary>The rarities that have their own podium.</summary>
public enum RarityEnum { eFree, eEpic, eLegendary, eRare, eCommon }
