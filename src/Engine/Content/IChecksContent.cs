namespace Engine;

/// <summary>Takes part in the content check with files of its own; found by itself in every library built on the engine.</summary>
public interface IChecksContent
{
    /// <summary>Every problem with its file; none when all is well.</summary>
    IEnumerable<string> FindProblems();
}
