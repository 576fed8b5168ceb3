using System.Globalization;
using System.Text.Json.Nodes;
using Engine;
using VelMora.Voice;

namespace Quorrels;

/// <summary>Commands that speak into the microphone and report what the player hears, even without a sound device.</summary>
static class SoundCommands
{
    /// <summary>Names and volumes of the sounds that have started since the last time they were reported.</summary>
    static readonly SortedSet<string> sHeard = new(StringComparer.Ordinal);

    internal static void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        commands["mic"] = line => Do(() => ChangeMicrophone(line.Rest));
        SoundSource.Heard = (clip, volume) => sHeard.Add(string.Create(CultureInfo.InvariantCulture, $"{clip.Name} {volume:0.##}"));
        commands["heard"] = _ => ReportHeard();
        commands["listen"] = line => Do(() => Record(line.Rest));
    }

    /// <summary>
    /// Replaces the microphone's input with a recording, or with silence if no file is given. "none" restores the real microphone, if there is one.
    /// </summary>
    static void ChangeMicrophone(string file) => Microphone.Pretended = file switch
    {
        "none" => null,
        "" => new PretendedMicrophone(),
        _ => new PretendedMicrophone(file),
    };

    /// <summary>Records all sounds into a file, or ends the recording if the name is empty.</summary>
    static void Record(string file) => SoundOutput.Record(file.Length > 0 ? file : null);

    /// <summary>Adds the player's voice channel and the players in it to the report.</summary>
    internal static void Report(JsonObject report)
    {
        var voice = VoiceChatSDKManager.GetInstance();
        if (voice.CurrentVoiceChannel is not { } channel) return;
        report["voice"] = new JsonObject
        {
            ["channel"] = channel.GetChannelId(),
            ["mic"] = !voice.IsMicMuted(),
            ["speaker"] = !voice.IsSpeakerMuted(),
            ["people"] = new JsonArray([.. channel.GetParticipants().Select(person => new JsonObject
            {
                ["id"] = person.GetPlayerId(),
                ["mic"] = !person.DidMuteMic(),
                ["heard"] = !person.IsSpeakerMuted(),
            })]),
        };
    }

    static IEnumerable<object?> ReportHeard()
    {
        var heard = new JsonArray([.. sHeard.Select(sound => JsonValue.Create(sound))]);
        sHeard.Clear();
        yield return new JsonObject { ["heard"] = heard };
    }

    static IEnumerable<object?> Do(Action what)
    {
        what();
        yield return null;
    }
}
