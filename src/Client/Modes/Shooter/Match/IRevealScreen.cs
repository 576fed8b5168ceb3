namespace Client;

/// <summary>Shows who fights whom, and holds its breath until the match is about to start.</summary>
public interface IRevealScreen
{
    bool IsTimelinePaused();
    void ResumeTimeLine();
}
