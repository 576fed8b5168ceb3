namespace Client;

/// <summary>What the popup of the offline scenes asks or tells.</summary>
public enum TutorialScreenType { NONE, SKIP, COMPLETED, TRY_HERO, TRY_HERO_COMPLETED }
