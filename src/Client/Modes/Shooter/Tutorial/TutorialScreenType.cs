namespace Client;

/// <summary>What <see cref="TutorialSkipPopup"/> asks or tells.</summary>
public enum TutorialScreenType { NONE, SKIP, COMPLETED, TRY_HERO, TRY_HERO_COMPLETED }
