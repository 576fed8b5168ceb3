namespace VelMora.Voice;

/// <summary>Lets the voice client hear its line once a frame, in every scene.</summary>
sealed class VoiceService : Component
{
    public RelayVoiceClient? Client { get; set; }

    protected override void OnFrame() => Client?.Service();
    protected override void OnQuit() => Client?.OnAppQuit();
}
