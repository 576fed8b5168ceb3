using Protocol;

namespace Client;

/// <summary>Remembers whose rules the player has read, by the short ids of the modes.</summary>
public sealed class GameModeFTUEManager
{
    const string modeFTUEStatusKey = "mode_ftue";

    static readonly PlayerOwned<GameModeFTUEManager> mInstance = new(() => new());

    List<string> ModeFTUEStatus = [];

    GameModeFTUEManager() => RestoreTutorialStatus();

    public static GameModeFTUEManager GetInstance() => mInstance.Value;

    /// <summary>What can't be read counts as nothing.</summary>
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
