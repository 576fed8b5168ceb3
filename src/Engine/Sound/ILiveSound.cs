namespace Engine;

/// <summary>Sound that is made while it is heard, such as a voice from elsewhere. No volume of the game's own sounds touches it.</summary>
public interface ILiveSound
{
    /// <summary>Adds its samples to those of the others, left and right in turn, 48,000 of each a second. Called by the thread of the sound device.</summary>
    void Mix(Span<float> output);
}
