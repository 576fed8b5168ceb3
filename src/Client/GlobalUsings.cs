global using System.Numerics;
global using Engine;
global using Task = System.Threading.Tasks.Task;
