namespace Client;

/// <summary>Counts how often each promotion was shown since the game was started.</summary>
public interface IPromotionManager
{
    int GetDisplayCountForPromo(string id);
    void UpdateDisplayCounterForPromo(string id);
}
