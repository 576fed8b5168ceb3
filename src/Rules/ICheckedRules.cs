namespace Rules;

/// <summary>A table that must hold more than its record can say.</summary>
public interface ICheckedRules
{
    /// <summary>What it lacks.</summary>
    IEnumerable<string> FindProblems();
}
