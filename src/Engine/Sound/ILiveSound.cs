namespace Engine;

/// <summary>Sound that is created while it plays, such as a voice chat. The volumes of the game's own sounds don't affect it.</summary>
public interface ILiveSound
{
    /// <summary>Adds samples to the output: left and right in turn, 48,000 of each per second. Called on the thread that mixes all sounds.</summary>
    void Mix(Span<float> output);
}
