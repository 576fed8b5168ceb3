global using System.Numerics;
global using Engine;
global using Task = System.Threading.Tasks.Task;
global using QZ_Utility;
global using Tarsel;
global using VelMora.Core;
