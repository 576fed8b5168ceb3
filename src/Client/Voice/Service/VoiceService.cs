namespace VelMora.Voice;

/// <summary>Lets the voice client process its connection once per frame, in every scene.</summary>
sealed class VoiceService : Component
{
    public RelayVoiceClient? Client { get; set; }

    protected override void OnFrame() => Client?.Service();
    protected override void OnQuit() => Client?.OnAppQuit();
}
