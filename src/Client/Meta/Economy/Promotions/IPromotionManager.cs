namespace Client;

/// <summary>Keeps a counter for each promotion, for example of how often it was shown.</summary>
public interface IPromotionManager
{
    int GetDisplayCountForPromo(string id);
    void UpdateDisplayCounterForPromo(string id);
}
