namespace Engine;

/// <summary>Adds a check to <see cref="ContentCheck"/>. Classes that implement this are found automatically.</summary>
public interface IChecksContent
{
    /// <summary>Returns every problem with its file.</summary>
    IEnumerable<string> FindProblems();
}
