namespace VelMora.Core;

/// <summary>Checks the names of mute settings. A misspelt one would let everybody hear everybody, including ghosts.</summary>
sealed class VoiceSettingsCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        var settings = VoiceChatSettingsConfigManager.GetInstance();
        string[] expected = [VoiceConfigValues.All, VoiceConfigValues.Alive, VoiceConfigValues.Ghost, VoiceConfigValues.Meeting, VoiceConfigValues.None];
        var named = settings.Items.SelectMany(item => item.GameStates.Values.Select(state => state.SettingId).Append(item.SpectateConfigId));
        foreach (string id in expected.Concat(named).Distinct().Where(id => !settings.Configs.ContainsKey(id)))
            yield return $"{VoiceChatSettingsJSONFields.JSONFileName}: has no mute setting \"{id}\"";
        foreach (var item in settings.Items.Where(item => item.GameStates.Count == 0))
            yield return $"{VoiceChatSettingsJSONFields.JSONFileName}: {item.Id} does not say who may talk";
    }
}
