using VelMora.Core;

namespace Client;

/// <summary>The hints that belong to the event of this match.</summary>
static class EventTips
{
    static GameEventGamePlayTutorial? Tips =>
        GameEventManager.GetInstance()?.GetEventDetails(GameManager.GetInstance().GameEventId)?.eventCustomData?.GameEventTutorial?.GameplayTutorial;

    public static GameEventGameplayTutorialData? Message(string type) => Tips?.TutorialMessages?.Find(tip => tip.Type == type);

    /// <summary>The hint on picking up a power-up: empty if there is none for this type, null if the event has no hints on power-ups.</summary>
    public static string? PickUpMessage(string type)
    {
        if (Tips?.PowerUpTutorials is not { } tips) return null;
        return tips.Find(tip => tip.Type == type)?.Message ?? "";
    }

    public static string EquipMessage(string type) => Tips?.PowerUpTutorials?.Find(tip => tip.Type == type)?.EquipMessage ?? "";
}
