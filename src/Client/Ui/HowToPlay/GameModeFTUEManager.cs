using Protocol;

namespace Client;

/// <summary>Remembers for which modes the player has read the rules, by the short ids of the modes.</summary>
public sealed class GameModeFTUEManager
{
    const string modeFTUEStatusKey = "mode_ftue";

    static readonly PlayerOwned<GameModeFTUEManager> mInstance = new(() => new());

    List<string> ModeFTUEStatus = [];

    GameModeFTUEManager() => RestoreTutorialStatus();

    public static GameModeFTUEManager GetInstance() => mInstance.Value;

    /// <summary>Loads the saved ids. Damaged data counts as empty.</summary>
    public void RestoreTutorialStatus() => ModeFTUEStatus = ConfigFile.Parse<List<string>>(LocalStorage.Instance.GetStringOrDefault(modeFTUEStatusKey)) ?? [];

    public void UpdateFTUEStatusAsCompleted(string gameId)
    {
        if (IsFTUECompletedFor(gameId)) return;
        ModeFTUEStatus.Add(gameId);
        SaveFTUEStatus();
    }

    public bool IsFTUECompletedFor(string gameId) => ModeFTUEStatus.Contains(gameId);
    public bool CanShowFTUEForMode(string gameId) => !IsFTUECompletedFor(gameId);

    void SaveFTUEStatus() => LocalStorage.Instance.SetString(modeFTUEStatusKey, Json.Write(ModeFTUEStatus));
}
