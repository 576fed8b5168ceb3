using VelMora.Core;

namespace Client;

/// <summary>The hints that belong to the event of this match.</summary>
static class EventTips
{
    static GameEventGamePlayTutorial? Tips =>
        GameEventManager.GetInstance()?.GetEventDetails(GameManager.GetInstance().GameEventId)?.eventCustomData?.GameEventTutorial?.GameplayTutorial;

    public static GameEventGameplayTutorialData? Message(string type) => Tips?.TutorialMessages?.Find(tip => tip.Type == type);
    public static string? PickUpMessage(string type) => Tips?.PowerUpTutorials is { } tips ? tips.Find(tip => tip.Type == type)?.Message ?? "" : null;
    public static string EquipMessage(string type) => Tips?.PowerUpTutorials?.Find(tip => tip.Type == type)?.EquipMessage ?? "";
}
