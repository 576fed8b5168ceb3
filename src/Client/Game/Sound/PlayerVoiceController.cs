using Client;
using QZ_MiniTasks;

namespace QZ_Utility;

/// <summary>The voice of a character, with babble and short cries.</summary>
public sealed class PlayerVoiceController : Engine.Component
{
    [Engine.Field] List<Engine.Sound> m_giberrishClips = [];
    [Engine.Field] List<Engine.Sound> m_surpriseClips = [];
    [Engine.Field] List<Engine.Sound> m_happyClips = [];

    public void PlayRandomGiberrishClip() => PlayOneOf(m_giberrishClips);
    public void PlayRandomHappyClip() => PlayOneOf(m_happyClips);

    /// <summary>Plays a startled cry, since there are no sad ones.</summary>
    public void PlayRandomSadClip() => PlayOneOf(m_surpriseClips);

    public void PlayRandomPlayerVoiceClips()
    {
        List<Engine.Sound>[] moods = [m_giberrishClips, m_happyClips, m_surpriseClips];
        PlayOneOf(moods[Engine.App.Random.Next(moods.Length)]);
    }

    /// <summary>Picks one of the clips at random, and plays the same shout in the voice of the current hero.</summary>
    /// <param name="clips">Shouts in the middle voice. Their names lead to those in the other voices.</param>
    static void PlayOneOf(List<Engine.Sound> clips)
    {
        if (clips.Count == 0) return;
        string clip = clips[Engine.App.Random.Next(clips.Count)].Name;
        var cry = Engine.Content.Get<HeroEffectData>("HeroEffects")!.ShoutOf(GameManager.GetInstance().CurrentHero?.BaseId, clip);
        QZ_SoundManager.Instance.PlayAudioClip(cry, shouldUseSecondAudioSource: true);
    }
}
