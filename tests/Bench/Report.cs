namespace Bench;

/// <summary>One line for each thing measured.</summary>
static class Report
{
    internal static bool Tell(string name, string figures, bool isGood, string budget)
    {
        Console.WriteLine($"{name,-28} {figures}, {(isGood ? "budget" : "OVER its budget of")} {budget}");
        return isGood;
    }
}
