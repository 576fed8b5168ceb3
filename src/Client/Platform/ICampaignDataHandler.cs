namespace Client;

/// <summary>Holds the campaign by whose link the player came, until the game can show it.</summary>
public interface ICampaignDataHandler
{
    bool HasCampaignData();
    void ProcessCampaignData(Action? callback);
    void OnApplicationPause(bool isPaused);
}
