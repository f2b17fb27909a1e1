namespace Vostrane.Game;

/// <summary>Heavy object that fells trees and presses ruts: a vehicle.</summary>
public interface IHeavy
{
    RigidBody? myBody { get; }

    /// <summary>Bounds of the body in its own space, without wheels.</summary>
    Bounds BodyBounds { get; }

    /// <summary>The vehicle's physics runs in this game, so what it fells here has really fallen.</summary>
    bool MySim();
}
