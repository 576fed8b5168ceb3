namespace Client;

/// <summary>Knows how often something was put before the player since the game was started.</summary>
public interface IPromotionManager
{
    int GetDisplayCountForPromo(string id);
    void UpdateDisplayCounterForPromo(string id);
}
