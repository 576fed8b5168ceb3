namespace Client;

/// <summary>Holds the campaign whose link the player has followed, until the game can show it.</summary>
public interface ICampaignDataHandler
{
    bool HasCampaignData();
    void ProcessCampaignData(Action? callback);
    void OnApplicationPause(bool isPaused);
}
