namespace VelMora.Core;

/// <summary>Checks that all voice settings say who may talk. A misspelt name of a mute setting would let everybody hear everybody.</summary>
sealed class VoiceSettingsCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        var settings = VoiceChatSettingsConfigManager.GetInstance();
        string[] expected = [VoiceConfigValues.All, VoiceConfigValues.Alive, VoiceConfigValues.Ghost, VoiceConfigValues.Meeting, VoiceConfigValues.None];
        var inMatch = settings.Items.SelectMany(item => item.GameStates.Values).Select(state => state.SettingId);
        var forSpectators = settings.Items.Select(item => item.SpectateConfigId);
        foreach (string id in expected.Concat(inMatch).Concat(forSpectators).Distinct())
        {
            if (!settings.Configs.ContainsKey(id)) yield return $"{VoiceChatSettingsJSONFields.JSONFileName}: has no mute setting \"{id}\"";
        }
        foreach (var item in settings.Items.Where(item => item.GameStates.Count == 0))
            yield return $"{VoiceChatSettingsJSONFields.JSONFileName}: {item.Id} does not say who may talk";
    }
}
