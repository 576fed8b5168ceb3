namespace Client;

/// <summary>A screen that introduces the players. Its animation pauses until the match is about to start.</summary>
public interface IRevealScreen
{
    bool IsTimelinePaused();
    void ResumeTimeLine();
}
