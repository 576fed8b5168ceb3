using VelMora.Core;

namespace Client;

/// <summary>The hints that belong to the event of this match.</summary>
static class EventTips
{
    static GameEventGamePlayTutorial? Tips =>
        GameEventManager.GetInstance()?.GetEventDetails(GameManager.GetInstance().GameEventId)?.eventCustomData?.GameEventTutorial?.GameplayTutorial;

    public static GameEventGameplayTutorialData? Message(string type) => Tips?.TutorialMessages?.Find(tip => tip.Type == type);

    /// <summary>True if the event has hints on power-ups.</summary>
    public static bool HasPowerUpTips => Tips?.PowerUpTutorials is not null;

    /// <summary>The hint on picking up a power-up; empty if there is none for this type.</summary>
    public static string PickUpMessage(string type) => Tips?.PowerUpTutorials?.Find(tip => tip.Type == type)?.Message ?? "";

    /// <summary>The hint on a power-up in its slot; empty if there is none for this type.</summary>
    public static string EquipMessage(string type) => Tips?.PowerUpTutorials?.Find(tip => tip.Type == type)?.EquipMessage ?? "";
}
